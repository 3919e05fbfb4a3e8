import { amount, list, num, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'

const option = record({ value: text, label: text })
export type Option = Clean<typeof option>

/** It goes back to the server whole, with the `value` that names it. */
const mealPackage = record({ images: text, price: amount, num: (count) => Math.max(1, num(count)) })
export type MealPackage = Clean<typeof mealPackage>

export const getReservationChoices = () =>
  myRequest({
    url: 'FormData/oneFormSelect',
    as: record({ banner: text, meal_list: list(mealPackage), type_list: list(option) }),
    loading: false,
  })

export const getBikeModels = () => myRequest({ url: 'FormData/twoFormSelect', as: list(option), loading: false })

export type Applicant = Record<
  'name' | 'mobile' | 'province_id' | 'city_id' | 'district_id' | 'regionCode' | 'address',
  string
>

export const sendReservation = (data: Applicant & { type: string; meal: MealPackage[] }) =>
  myRequest({ url: 'FormData/oneForm', method: 'POST', data })

export const sendDelivery = (data: Applicant & { model_number: string; images: string }) =>
  myRequest({ url: 'FormData/twoForm', method: 'POST', data })
