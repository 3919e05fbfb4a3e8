/*
 * Reads the choices for two application forms and sends each form as the applicant's fields plus
 * what that form adds.
 */
import { read } from '../../platform/calls'
import { change } from '../../platform/change'
import { amount, list, num, record, text, type Clean } from '../../platform/clean'

const option = record({ value: text, label: text })

/** It goes back to the server whole, with the `value` that names it. */
const mealPackage = record({ images: text, price: amount, num: (count) => Math.max(1, num(count)) })
/**
 * `num` is raised to at least 1 on reading: 0 comes out as 1, 3 stays 3.
 */
export type MealPackage = Clean<typeof mealPackage>

export const getReservationChoices = () =>
  read('FormData/oneFormSelect', {}, record({ banner: text, meal_list: list(mealPackage), type_list: list(option) }))

export const getBikeModels = () => read('FormData/twoFormSelect', {}, list(option))

/**
 * Every field is a string, and a region level that wasn't chosen goes as an empty one.
 */
export type Applicant = Record<
  'name' | 'mobile' | 'province_id' | 'city_id' | 'district_id' | 'regionCode' | 'address',
  string
>

export const sendReservation = (data: Applicant & { type: string; meal: MealPackage[] }) =>
  change('FormData/oneForm', data)

export const sendDelivery = (data: Applicant & { model_number: string; images: string }) =>
  change('FormData/twoForm', data)
