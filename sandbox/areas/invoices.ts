import { defineArea, fail, ok, pageOf, type Call, type World } from '../kit'
import {
  calendar,
  companies,
  invoiceable,
  invoiceAmount,
  invoices,
  kindNames,
  noDetails,
  titles,
  type Purchase,
  type SavedTitle,
} from '../records/invoices'
import { clockText, now, sum, yuanText } from '../records/money'
import { nextId } from '../records/payables'

/** The default first. */
const titlesOf = (world: World, person: number) =>
  titles(world)
    .filter((title) => title.person === person)
    .sort((a, b) => b.is_default - a.is_default)

const titleRow = (title: SavedTitle) => ({
  ...title,
  header_type_text: title.headertype ? '企业' : '个人或事业单位',
})

const askedTitle = ({ world, person, data }: Call) => titlesOf(world, person!.id).find(({ id }) => id === data.id)

function saveTitle({ world, person, data }: Call, edited?: SavedTitle) {
  const { header = '', taxid = '', bankname = '', banknumber = '', address = '', phone = '' } = data
  const [headertype, is_default] = [Number(data.headertype), Number(data.is_default)]
  if (!header.trim()) return fail('请填写发票抬头')
  if (headertype && !/^[0-9A-Z]{15,20}$/.test(taxid)) return fail('请填写正确的税号')
  if (is_default) for (const other of titlesOf(world, person!.id)) other.is_default = 0
  const details = headertype ? { taxid, bankname, banknumber, address, phone } : noDetails
  const fields = { header: header.trim(), headertype, is_default, ...details }
  if (edited) Object.assign(edited, fields)
  else titles(world).unshift({ id: String(nextId(world)), person: person!.id, ...fields })
  return ok({}, '保存成功')
}

const total = (purchases: Purchase[]) => yuanText(sum(purchases, ({ order }) => invoiceAmount(order)))
const orderRow = ({ order, row }: Purchase) => ({ id: order.id, ...row })

const invoicesOf = (world: World, person: number) => invoices(world).filter((one) => one.person === person)
const invoiceOf = (world: World, person: number, id: unknown) =>
  invoicesOf(world, person).find((one) => one.id === Number(id))

export default defineArea({
  title: '发票',

  signedInApi: {
    'userinvoice/lists': ({ world, person, data }) =>
      ok({ lists: pageOf(titlesOf(world, person!.id), data).map(titleRow) }),
    'userinvoice/add': (call) => saveTitle(call),
    'userinvoice/edit': (call) => (askedTitle(call) ? saveTitle(call, askedTitle(call)) : fail('抬头不存在')),
    'userinvoice/del'(call) {
      const [all, title] = [titles(call.world), askedTitle(call)]
      if (!title) return fail('抬头不存在')
      all.splice(all.indexOf(title), 1)
      return ok({}, '删除成功')
    },

    'userinvoice/get_company_list'({ data: { companyname = '' } }) {
      const found = companies.filter(({ name }) => name.includes(companyname.trim()))
      return ok(found.length ? found.map(({ id, name }) => ({ companyid: id, entname: name })) : {})
    },
    'userinvoice/get_conpany_invoice_taxid'({ data }) {
      const company = companies.find(({ id }) => id === data.companyid)
      if (!company) return fail('未查到该企业')
      return ok({ ENTNAME: company.name, TAXNUMBER: company.taxid, OPLOC: company.address })
    },

    'order/get_invoice_amount'({ world, person, data: { type = '', start_time, end_time } }) {
      if (start_time && end_time && start_time > end_time) return fail('开始日期不能晚于结束日期')
      const purchases = invoiceable(world, person!.id, type, start_time, end_time)
      const preset = titlesOf(world, person!.id).find((title) => title.is_default)
      return ok({ amount: total(purchases), order: purchases.map(orderRow), invoice: preset ? titleRow(preset) : {} })
    },
    'order/createInvoice'({ world, person, data: form }) {
      const { type: kind = '', start_time, end_time } = form
      if (!form.invoiceheader || !form.email) return fail('请填写发票抬头和收票邮箱')
      if (form.subject_type === '1' && !form.tax_number) return fail('请填写税号')
      const purchases = invoiceable(world, person!.id, kind, start_time, end_time).filter(
        ({ order }) => kind !== '6' || order.id === Number(form.order_id),
      )
      if (!purchases.length) return fail('没有可以开票的订单')
      invoices(world).unshift({
        id: nextId(world),
        person: person!.id,
        kind,
        purchases,
        form,
        time: now(),
        issued: false,
      })
      return ok({}, '申请成功')
    },

    'userinvoice/getOrderInvoiceLists'({ world, person, data }) {
      const listed = invoicesOf(world, person!.id).filter(({ kind }) => data.type === '-1' || kind === data.type)
      const lists = pageOf(listed, data).map(({ id, time, kind, issued, purchases }) => ({
        id,
        create_time: clockText(time),
        type_text: kindNames[kind],
        status_text: issued ? '已开票' : '申请中',
        amount: total(purchases),
      }))
      return ok({ lists })
    },
    'userinvoice/info'({ world, person, data }) {
      const invoice = invoiceOf(world, person!.id, data.id)
      if (!invoice) return fail('开票记录不存在')
      const { email, invoiceheader, subject_type, tax_number, invtype } = invoice.form
      return ok({
        email,
        invoiceheader,
        subject_type,
        tax_number,
        invtype,
        status: Number(invoice.issued),
        amount: total(invoice.purchases),
        create_time: clockText(invoice.time),
        order_count: invoice.purchases.length,
        remark: invoice.issued ? '电子发票与纸质发票具有同等效力，可直接用于报销。' : null,
        // Stays are sold by the platform's own shop.
        shop_id: invoice.purchases[0]!.order.shop || 9001,
      })
    },
    'UserInvoice/userInvoiceOrderLists'({ world, person, data }) {
      const invoice = invoiceOf(world, person!.id, data.invoice_id)
      return invoice ? ok({ lists: pageOf(invoice.purchases, data).map(orderRow) }) : fail('开票记录不存在')
    },
  },

  actions: {
    issueInvoices: {
      title: '商家开出发票',
      run(world) {
        const waiting = invoices(world).filter(({ issued }) => !issued)
        for (const invoice of waiting) invoice.issued = true
        return waiting.length ? `已开出 ${waiting.length} 张发票` : '没有等待开票的申请'
      },
    },
    invoiceToday: {
      title: '让今天的订单也能开票',
      run(world) {
        calendar(world).daysAhead = 2
        return '今天完成的订单和预订的酒店可以开票了'
      },
    },
  },
})
