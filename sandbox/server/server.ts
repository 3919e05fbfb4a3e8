/*
 * Plays the servers that the app talks to: settings, endpoints, payments, pictures, web pages and
 * sockets, within named worlds whose state lies in memory. At loading, the areas' entries are
 * merged into one table for each kind, where the routes later look up handlers by name. An api
 * call is recorded, may be answered by an override, and otherwise passes several checks before its
 * endpoint runs; pay calls go a similar way with their raw body. Hono tries routes in the order of
 * their registration, so a guard stands before what it guards and the catch-all for pages comes
 * last.
 */
import { Hono, type Context } from 'hono'
import type { Config } from '../../src/base/config'
import { fail, phoneOf, tellPhone, type Answer, type Area, type Call, type Line, type World } from '../kit'
import { sendFilm } from '../draw/film'
import { appPage, settingsScript, type Served } from './appPage'
import { keys, signedRight } from './keys'
import { panel } from './panel'
import { drawPicture, drawStatic } from '../draw/pictures'
import { defaultGoods } from '../records/outsideGoods'
import { people, personOf } from '../records/people'
import { pointsCardUrl } from '../records/shopPoints'

/**
 * The file's name becomes the area's: `../areas/x.ts` gives `x`. It is set after the spread, so a
 * `name` in the module itself would not count.
 */
const areas = Object.entries(import.meta.glob<{ default: Area }>('../areas/*.ts', { eager: true })).map(
  ([file, module]) => ({ ...module.default, name: file.replace(/^.*\/|\.ts$/g, '') }),
)

/** All areas' entries of a kind. Two of one name would leave it to chance which answers. */
function merged<Kind extends Exclude<keyof Area, 'title'>>(kind: Kind, taken: object = {}): NonNullable<Area[Kind]> {
  const all = {}
  for (const area of areas) {
    // Looked for before the assignment below, which would silently let the later area win.
    const twice = Object.keys(area[kind] ?? {}).find((name) => name in all || name in taken)
    if (twice) throw new Error(`The sandbox has ${twice} twice; once in areas/${area.name}.ts`)
    Object.assign(all, area[kind])
  }
  return all
}
const api = merged('api')
/**
 * `answerOf` looks into `api` first, so a name in both tables would be answered there and its
 * sign-in checks would still apply. Passing `api` as taken stops the start instead.
 */
const signedInApi = merged('signedInApi', api)
const pay = merged('pay')
const socket = merged('socket')
const web = merged('web')
const actions = merged('actions')

/**
 * A world comes into being when its name is first mentioned and stays until `end` removes it, so
 * tests with names of their own don't see each other's state.
 */
const worlds = new Map<string, World>()

function worldOf(name: string, origin: string): World {
  let world = worlds.get(name)
  if (!world) {
    world = {
      name,
      base: '',
      phone: { platform: 'android', missing: [], refused: [], position: { lng: 120.130663, lat: 30.240018 } },
      settings: {},
      calls: [],
      overrides: new Map(),
      faults: [],
      down: false,
      stopped: false,
      sockets: new Map(),
    }
    worlds.set(name, world)
  }
  // Set at each call, not just at the first: the same world may be reached by another host name or
  // port, and the addresses built from `base` must fit the latest request.
  world.base = `${origin}/sandbox/${name}/`
  return world
}

/** The settings that let the app live in this world. */
function settingsOf(world: World): Partial<Config> {
  // Built afresh for each request from the current `base`. The world's own settings are spread
  // last, so what a test has set wins over the values here. For the socket, http turns into ws and
  // https into wss.
  return {
    env: 'product',
    BASE_URL: `${world.base}api/`,
    JAVA_BASE_URL: `${world.base}pay/`,
    H5_BASE_URL: `${world.base}app/#/`,
    ownSites: [`${world.base}web/`, `${world.base}partner/`],
    websocketUrl: `${world.base.replace(/^http/, 'ws')}socket`,
    imgUrl: `${world.base}static/`,
    HOTEL_URL: `${world.base}web/hotel/#/`,
    MEAL_URL: `${world.base}web/meal/#/`,
    outsideAppsUrl: `${world.base}outside/`,
    mapUrl: `${world.base}map/`,
    MAP_WEBAPI_KEY: 'sandbox',
    mapTiles: { url: `${world.base}tiles/{z}/{x}/{y}.svg`, credit: '沙盒示意地图' },
    phone: phoneOf(world),
    ...keys.settings,
    miniProgramId: 'gh_lumiq',
    miniProgramWebUrl: `${world.base}web/mini`,
    orderServiceUrls: [`${world.base}api/ordering/`],
    alipayDomain: 'alipay.example',
    wxResultOrigin: new URL(world.base).origin,
    leaderProgramId: 'gh_leader',
    redEnvelopeProgramId: 'gh_envelope',
    pointsCardUrl: pointsCardUrl(world),
    appPageUrl: `${new URL(world.base).origin}/#/pages/H5/user_download`,
    channelPages: Object.fromEntries(
      ['pdd', 'jd', 'taobao', 'kaola', 'vip'].map((code) => [code, `${world.base}channel/site?code=${code}`]),
    ),
    defaultGoods,
    chatOrigins: [new URL(world.base).origin],
    packageOrigins: [new URL(world.base).origin],
    testPages: {
      miniProgramId: 'gh_digital',
      paths: ['store?vendor=1', 'store?vendor=2', 'store?vendor=3', 'goods?sku=8'].map((page) => `/pages/${page}`),
      url: `${world.base}digital`,
    },
    partnerProgram: { id: 'gh_promotion', pub_id: '20816', sid: 'lumiq', act_id: '1' },
    PARTNER_CHAIN: '杭州湖畔小笼馆',
    PARTNER_STORE: '湖畔小笼馆',
    PARTNER_ORG: 'Dorwen',
    ...world.settings,
  }
}

async function readFields(c: Context): Promise<{ data: Record<string, string>; files: File[] }> {
  // The query comes first, so a field of the same name in the body replaces it. Endpoints get
  // strings throughout: a JSON 3 arrives as "3", a list [1,2] as "[1,2]". Files are kept apart,
  // without their field names.
  const data: Record<string, string> = { ...c.req.query() }
  const files: File[] = []
  if (c.req.method === 'POST') {
    const type = c.req.header('content-type') ?? ''
    const body = type.includes('json') ? await c.req.json<Record<string, unknown>>() : await c.req.parseBody()
    for (const [key, value] of Object.entries(body)) {
      if (value instanceof File) files.push(value)
      else data[key] = typeof value === 'string' ? value : JSON.stringify(value)
    }
  }
  return { data, files }
}

/**
 * The order of the refusals decides which one the app sees. A missing endpoint is also noted as a
 * fault, for the record that tests read; the later refusals are ordinary answers and leave none.
 */
async function answerOf(call: Call): Promise<Answer> {
  const endpoint = api[call.name] ?? signedInApi[call.name]
  if (!endpoint) {
    call.world.faults.push(`Nobody has written the endpoint ${call.name} yet`)
    return fail(`沙盒还没有接口 ${call.name}`)
  }
  if (!call.headers.version) return fail('缺少 version')
  if (!signedRight(call)) return fail('签名错误')
  if (call.world.stopped) return fail(`${call.world.base}stopped.svg`, 5000)
  // A token that belongs to nobody is refused even where no sign-in is needed. So the 403 below is
  // left for calls that bring no token at all.
  if (call.headers.token && !call.person) return fail('', 401)
  if (call.name in signedInApi && !call.person) return fail('', 403)
  if (call.name in signedInApi && !call.person?.mobile) return fail('请绑定手机号', 4002)
  try {
    // The `await` matters: without it, a rejected promise would leave the function past this
    // `catch`.
    return await endpoint(call)
  } catch (error) {
    noteFault(call.world, call.name, error)
    return fail('沙盒出错')
  }
}

/** What a test has set in an endpoint's place, once its delay is over. */
async function overrideOf(world: World, name: string) {
  const override = world.overrides.get(name)
  // Counted before the delay, so a call that arrives during the wait can't take the same turn.
  // With `times` 2, the first call leaves 1; the second brings it to 0 and removes the override,
  // but is still answered by it.
  if (override && --override.times <= 0) world.overrides.delete(name)
  if (override?.delay) await new Promise((resolve) => setTimeout(resolve, override.delay))
  return override
}

const noteFault = (world: World, name: string, error: unknown) =>
  world.faults.push(`${name} broke: ${error instanceof Error ? error.stack : String(error)}`)

/** Breaks the connection, as a lost network does. An error at once would be sent as an empty answer. */
const cutOff = () =>
  new Response(new ReadableStream({ start: (stream) => void setTimeout(() => stream.error('Network off'), 20) }))

const app = new Hono<Served>()
// Pictures lie on the app's own origin. Opened as a page, one must run nothing, whatever its address has put into it.
app.use(async (c, next) => {
  // The content type is known only after the route has answered.
  await next()
  if (c.req.path !== '/favicon.svg' && c.res.headers.get('content-type')?.includes('svg'))
    c.header('content-security-policy', "sandbox; script-src 'none'")
})
const worldIn = (c: Context) => worldOf(c.req.param('world')!, new URL(c.req.url).origin)

app.get('/settings.js', (c) => settingsScript(c, settingsOf(worldOf('main', new URL(c.req.url).origin))))
// As the web build, and as the operator's mini program.
app.get('/sandbox/:world/:kind{app|mini}/', appPage)
app.get('/sandbox/:world/app/settings.js', (c) => settingsScript(c, settingsOf(worldIn(c))))
app.get('/sandbox/:world/mini/settings.js', (c) =>
  settingsScript(c, { ...settingsOf(worldIn(c)), isMiniProgram: true }),
)
app.get('/sandbox/:world/app/favicon.svg', (c) => c.redirect('/favicon.svg'))
app.get('/sandbox', (c) => c.redirect('/sandbox/main/panel'))
app.get('/sandbox/:world/settings', (c) => c.json(settingsOf(worldIn(c))))
app.get('/sandbox/:world/panel', (c) => c.html(panel(worldIn(c), areas)))

app.all('/sandbox/:world/api/*', async (c, next) => {
  const world = worldIn(c)
  const name = c.req.path.split('/api/')[1]!
  // Comes before the recording, so a call made while the network is down does not appear in
  // `calls`.
  if (world.down) return cutOff()
  // Shown by an <img>, which sends none of the app's headers.
  if (web[`api/${name}`]) return next()
  const { data, files } = await readFields(c)
  const headers = c.req.header()
  const call: Call = { world, name, data, headers, files, person: personOf(world, headers.token) }
  const entry: World['calls'][number] = { name, data, headers }
  // Recorded before the answer is there, so a call that is still delayed can already be seen. The
  // answer is added to this same object later; an override's `body` or a ready `Response` leaves
  // it without one.
  world.calls.push(entry)
  const override = await overrideOf(world, name)
  if (override?.body !== undefined) return c.html(override.body, (override.status ?? 200) as 200)
  // An override's answer also skips the checks in `answerOf`. One with nothing but a delay lets
  // the endpoint answer as usual, only later.
  const answer = override?.answer ?? (await answerOf(call))
  if (answer.data instanceof Response) return answer.data
  entry.answer = answer
  return c.json(answer)
})

app.post('/sandbox/:world/pay/*', async (c) => {
  const world = worldIn(c)
  // Joined again because the name may itself contain `/pay/`: `a/pay/b` stays whole.
  const name = c.req.path.split('/pay/').slice(1).join('/pay/')
  if (world.down) return cutOff()
  // Kept as raw text, since the signature covers the body exactly as sent; parsed and written
  // again, it might differ in spacing and no longer match.
  const text = await c.req.text()
  world.calls.push({ name, data: { body: text }, headers: c.req.header() })
  const override = await overrideOf(world, name)
  if (override?.body !== undefined) return c.html(override.body, (override.status ?? 200) as 200)
  if (override?.answer) return c.json(override.answer)
  const run = pay[name]
  if (!run) {
    world.faults.push(`Nobody has written the pay call ${name} yet`)
    return c.json({ code: 500, msg: `沙盒还没有接口 ${name}` })
  }
  if (!keys.paySignatureHolds(text, c.req.header('signature-phone'))) return c.json({ code: 401, msg: '签名错误' })
  try {
    // Parsing belongs inside the `try`, so a body that isn't JSON ends as a noted fault and code
    // 500 in the answer, too.
    return c.json((await run(world, JSON.parse(text))) as object)
  } catch (error) {
    noteFault(world, name, error)
    return c.json({ code: 500, msg: '沙盒出错' })
  }
})

// Any website that a developer visits can post to this machine, and could send the app to a server of its own.
app.post('/sandbox/:world/:change{do|set|override|end}/*', async (c, next) => {
  // Browsers send this header with a post; programs outside a browser commonly don't, and pass
  // without it.
  const origin = c.req.header('origin')
  if (origin && origin !== new URL(c.req.url).origin) return c.text('Only from here', 403)
  return next()
})

/** Somebody else does something; the panel and the tests both come here. */
app.post('/sandbox/:world/do/:action', async (c) => {
  const world = worldIn(c)
  const action = actions[c.req.param('action')]
  if (!action) return c.text('No such action', 404)
  // An action without a result gives null, because JSON would drop an undefined field; the panel
  // reads null as done.
  return c.json({ result: (await action.run(world, (await readFields(c)).data)) ?? null })
})

/* What tests ask of their world. */
app.get('/sandbox/:world/record', (c) => {
  const { calls, faults } = worldIn(c)
  return c.json({ calls, faults })
})
app.post('/sandbox/:world/override/*', async (c) => {
  // The key is the whole rest of the path, such as `sms/send`, and serves api and pay calls alike.
  // A second override of a name replaces the first.
  worldIn(c).overrides.set(c.req.path.split('/override/')[1]!, await c.req.json())
  return c.json({})
})
app.post('/sandbox/:world/set', async (c) => {
  const { phone, settings, down } = await c.req.json<Partial<World>>()
  const world = worldIn(c)
  // Merged one level deep: parts that aren't sent stay, but a new `position` replaces the old one
  // whole. `down` is compared with undefined so that false can bring the network back.
  Object.assign(world.phone, phone)
  Object.assign(world.settings, settings)
  if (down !== undefined) world.down = down
  tellPhone(world)
  return c.json({})
})
app.post('/sandbox/:world/end', (c) => {
  worlds.delete(c.req.param('world'))
  return c.json({})
})

/**
 * For a day (86,400 seconds) the browser may show its copy without asking, so a change to the
 * drawing code can seem to have no effect.
 */
const svg = { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=86400' }
app.get('/sandbox/:world/img/:kind/:seed', (c) =>
  c.body(drawPicture(c.req.param('kind'), c.req.param('seed').replace(/\.svg$/, '')), 200, svg),
)
app.get('/sandbox/:world/static/*', (c) => c.body(drawStatic(c.req.path.split('/static/')[1]!), 200, svg))

app.get('/sandbox/:world/film/*', (c) => sendFilm(c.req.header('range')))

app.get('/sandbox/:world/*', async (c) => {
  const world = worldIn(c)
  const path = decodeURIComponent(c.req.path.split(`/sandbox/${world.name}/`)[1]!)
  const page = web[path] ?? web[`${path.split('/')[0]}/*`]
  return page ? page(world, new URL(c.req.url).searchParams, path) : c.text('Not found', 404)
})

export const fetchSandbox = app.fetch

const isPhoneLine = (url: URL) => url.pathname.endsWith('/outside/phone')

function socketOwner(url: URL) {
  const world = worldOf(url.pathname.split('/')[2]!, url.origin)
  // While the world is down nobody is found, so the app's sockets are refused. The phone's line
  // doesn't ask here and opens all the same.
  return world.down ? undefined : people(world).find((one) => one.socketKey === url.searchParams.get('socket_key'))
}

/** A socket with an unknown key never opens. */
export const takesSocket = (url: URL): boolean => isPhoneLine(url) || socketOwner(url) !== undefined

/** One socket of the app; answers with what to do with its messages. */
export function openSocket(url: URL, line: Line) {
  const world = worldOf(url.pathname.split('/')[2]!, url.origin)
  const listen = (key: string) => {
    // One key can have several sockets open, hence a set. Closing takes out this line alone.
    const open = world.sockets.get(key) ?? new Set()
    world.sockets.set(key, open.add(line))
    return () => open.delete(line)
  }
  if (isPhoneLine(url)) return { message: () => undefined, close: listen('phone') }
  // Relies on `takesSocket` having just said yes to the same address; otherwise there might be no
  // person.
  const person = socketOwner(url)!
  const close = listen(person.socketKey)
  return {
    message(text: string) {
      world.calls.push({ name: 'socket', data: { text }, headers: {} })
      // Recorded like other messages, but it isn't JSON and would be noted as a fault below.
      if (text === 'heartbeat') return
      try {
        const { request } = JSON.parse(text) as { request?: { type?: string } }
        const type = request?.type ?? ''
        // A type without a handler, or a handler without an answer, sends nothing back. The answer
        // repeats the request's type in `other`.
        const answer = socket[type]?.(world, person)
        if (answer) line.send({ code: 200, data: answer, other: { type } })
      } catch (error) {
        noteFault(world, 'socket', error)
      }
    },
    close,
  }
}
