import { read } from '../../../platform/calls'
import { list } from '../../../platform/clean'
import { category } from '../categories'

export const getShopCategories = (city_adcode: string) => read('shop_category/getList', { city_adcode }, list(category))
