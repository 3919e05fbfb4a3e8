import { myRequest } from '../../platform/request'

export const saveCertification = (id_name: string, id_num: string, face_url: string, back_url: string) =>
  myRequest({
    url: 'user/saveCertification',
    method: 'POST',
    data: { id_name, id_num, ...(face_url && { face_url }), ...(back_url && { back_url }) },
  })
