/*
 * Saves name and number; an empty photo address is left out altogether.
 */
import { change } from '../../platform/change'

export const saveCertification = (id_name: string, id_num: string, face_url: string, back_url: string) =>
  change('user/saveCertification', { id_name, id_num, ...(face_url && { face_url }), ...(back_url && { back_url }) })
