import { list } from '../../../platform/clean'
import { myRequest } from '../../../platform/request'
import { category } from '../categories'

export const getShopCategories = (city_adcode: string) =>
  myRequest({ url: 'shop_category/getList', data: { city_adcode }, loading: false, as: list(category) })
