/** An identity card of the mainland. */
export const idCardReg = /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])([0-2][1-9]|10|20|30|31)\d{3}[\dXx]$/
/** A mobile number of the mainland. */
export const mobileReg = /^1(3\d|4[5-9]|5[0-35-9]|6[5-7]|7[0-8]|8\d|9[0-35-9])\d{8}$/
/** A landline, such as "0571-87654321". */
export const phoneReg = /^0\d{2,3}-\d*$/
/** An e-mail address; whether it takes mail, only its server knows. */
export const emailReg = /^[\w.%+'-]+@([a-z\d-]+\.)+[a-z]{2,}$/i
