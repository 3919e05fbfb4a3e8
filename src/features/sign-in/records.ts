/** The sign-in page's or binding page's word to the page where the SMS code is entered. */
export interface CodeEntryData {
  mobile: string
  area: string
  /** The outside account to bind the number to; a plain SMS sign-in without one. */
  loginType?: 'wxLogin' | 'appleLogin'
  openid?: string
  access_token?: string
}

/** An outside account that needs a mobile number. */
export interface YzInfo {
  from: 'weixin' | 'apple'
  openid: string
  access_token?: string
  nickname?: string
}
