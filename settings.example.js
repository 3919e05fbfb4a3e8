/*
 * The deployment's settings. This file lies beside index.html as settings.js and is read when the app starts.
 * src/base/config.ts says more about each.
 */
globalThis.lumiqSettings = {
  // The app doesn't start without these. Base addresses end in "/".
  BASE_URL: 'https://api.example.com/',
  JAVA_BASE_URL: 'https://pay.example.com/', // the pay service
  H5_BASE_URL: 'https://m.example.com/#/', // this web build
  websocketUrl: 'wss://socket.example.com',
  imgUrl: 'https://img.example.com/static/', // has the operator's pictures, from pages/image/ on
  privateKey: '', // signs requests for SMS codes: Base64 of its PKCS#8 form
  passwordPublicKey: '', // encrypts passwords: Base64 of its DER form
  RSA_public_key: '', // the pay service's: Base64 of its DER form
  alipayDomain: 'alipay.example', // Alipay's gateway lies in it

  // Places and maps. Without them the app starts, and finds no places.
  mapUrl: 'https://restapi.amap.com/v3/',
  MAP_WEBAPI_KEY: '',
  mapTiles: { url: 'https://tiles.example.com/{z}/{x}/{y}.png', credit: '' },

  // What belongs to a feature, which does without where it is empty.
  HOTEL_URL: 'https://hotel.example.com/#/',
  MEAL_URL: 'https://meal.example.com/#/',
  appOrigins: ['https://app.example.com'],
  ownSites: [],
  chatOrigins: ['https://chat.example.com'],
  packageOrigins: ['https://download.example.com'],
  appPageUrl: 'https://www.example.com/app',
  miniProgramId: '',
  miniProgramWebUrl: 'https://m.example.com/',
  leaderProgramId: '',
  redEnvelopeProgramId: '',
  wxResultOrigin: 'https://pay.wechat.example',
  orderServiceUrls: [],
  pointsCardUrl: '',
  channelPages: { pdd: '', jd: '', taobao: '', kaola: '', vip: '' },
  defaultGoods: { taobao: '', douyin: '' },
  partnerProgram: { id: '', pub_id: '', sid: '', act_id: '' },
  testPages: { miniProgramId: '', paths: ['', '', '', ''], url: '' },
  PARTNER_CHAIN: '',
  PARTNER_STORE: '',
  PARTNER_ORG: '',

  env: 'product',
  logs: false,
  isWxH5: false,
  isMiniProgram: false,

  // Only for an installed app; the web build doesn't read them.
  MAP_KEY: '',
  UM_MINI_WX_KEY: '',
  wxH5AppId: '',
  aliAppId: '',
}

// Where a mini program shows pages of this web build, they need its platform's own script, which gives `wx` or `my`:
// document.write('<script src="https://…"></script>')
