/**
 * Everything the phone does for the app. Pages call nothing else of the browser or the phone.
 * A capability answers with a value or a reason and shows no message of its own: callers show different ones.
 */
export type Reason =
  | 'cancelled' // the user closed it
  | 'refused' // the system or the user doesn't allow it
  | 'notInstalled' // the other app is missing
  | 'unsupported' // this device can't
  | 'offline' // its code couldn't be fetched
  | 'failed'

export type Outcome<T = void> = { ok: true; value: T } | { ok: false; reason: Reason; message?: string }

export interface SystemInfo {
  platform: 'android' | 'ios' | 'other'
  /** Name and version of the operating system, such as "Android 14". */
  system: string
  deviceId: string
  deviceModel: string
  statusBarHeight: number
  screenWidth: number
  screenHeight: number
  windowWidth: number
  windowHeight: number
  safeArea: { top: number; bottom: number }
}

/**
 * What the device keeps, by key. Whoever writes a key declares it there:
 *
 *   declare module '../device/types' { interface Stored { location: LocationRecord } }
 */
export interface Stored {
  appAuthStatus: boolean
  deviceId: string
  registerID: string
  systemInfo: SystemInfo
  token: string
  socketkey: string
  /** Left by the mini program. */
  shop_id: string
}

/** Synchronous to read; a full or damaged store never throws. */
export interface DeviceStorage {
  get<Key extends keyof Stored>(key: Key): Stored[Key] | undefined
  /** False when the store could not take it; the value then lasts until the app ends. */
  set<Key extends keyof Stored>(key: Key, value: Stored[Key]): boolean
  remove(...keys: (keyof Stored)[]): void
  keys(): (keyof Stored)[]
  /** Somebody has replaced or removed a value elsewhere: in another tab, or while this page was left. */
  onOthersChange(key: keyof Stored, step: () => unknown): void
}

type Permission = 'location' | 'camera' | 'photoLibray' | 'call_phone' | 'notifications'

export interface Position {
  lng: number
  lat: number
}

export interface PlacePosition extends Position {
  /** The place's own name, such as a building's. */
  name: string
  address: { province: string; city: string; citycode: string; adcode: string; district: string }
}

export interface Place extends Position {
  id: string
  name: string
  address: string
  adcode: string
  district: string
  /** In metres, from where the search was made. */
  distance?: number
}

export interface MapMarker extends Position {
  id: number
  icon: string
  /** Always shown beside the marker. */
  callout?: string
}

export interface MapOptions {
  center: Position
  onTap(id: number): void
  /** The user has dragged the map, and it has come to rest. */
  onDragged?(center: Position): void
}

/** A map drawn inside a page; its positions are in GCJ-02. */
export interface MapView {
  add(markers: MapMarker[]): void
  remove(ids: number[]): void
  /** With `others`, as near as keeps them all in sight. */
  moveTo(position: Position, others?: Position[]): void
  close(): void
}

/** A picture or another file on the device; `path` also shows it in an <img>. */
export interface LocalFile {
  path: string
  name: string
  size: number
  width?: number
  height?: number
}

interface Upload {
  url: string
  file: string
  name: string
  fields: Record<string, string>
  headers: Record<string, string>
  onProgress?: (percent: number) => void
}

export interface HttpRequest {
  url: string
  method: 'GET' | 'POST'
  headers: Record<string, string>
  /** Already in the form that `headers` names. */
  body?: string
  /** In ms. */
  timeout: number
}

export interface HttpAnswer {
  status: number
  text: string
}

export interface Socket {
  send(text: string): void
  close(): void
}

export interface SocketEvents {
  open(): void
  message(text: string): void
  /** Also told for an attempt that never opened. */
  close(): void
}

export interface MiniProgram {
  id: string
  path: string
  /** 0 released, 1 test, 2 preview */
  type: 0 | 1 | 2
}

export interface WeChatShare {
  scene: 'WXSceneSession' | 'WXSceneTimeline'
  /** "0" web page, "1" text, "2" picture, "3" music, "4" video, "5" mini-program card */
  type: string
  title: string
  summary?: string
  imageUrl?: string
  href?: string
  mediaUrl?: string
  miniProgram?: { id: string; path: string; type: number; webUrl: string }
}

export interface WeChat {
  /** The account's `openid` and `access_token` for a sign-in. */
  signIn(): Promise<Outcome<{ openid: string; access_token: string }>>
  /** A login code that the platform's server turns into the user's open id. */
  loginCode(): Promise<Outcome<string>>
  share(content: WeChatShare): Promise<Outcome>
  /** Answers with what the mini program reports. */
  launchMiniProgram(target: MiniProgram): Promise<Outcome<string>>
  /** WeChat's own payment sheet, for partner pages. */
  pay(params: Record<string, string>): Promise<Outcome>
  openServiceChat(chat: { url: string; corpid: string }): Promise<Outcome>
  /** Back to the app that launched this one, which is handed the parameter. */
  returnToLauncher(parameter?: string): Promise<Outcome>
}

export interface PushEvents {
  connected(registrationId: string): void
  arrived(): void
  opened(extras: Record<string, unknown>): void
}

export interface Device {
  /** Read anew at each call: sizes change when the phone is turned. */
  system(): SystemInfo
  storage: DeviceStorage

  app: {
    version(): Promise<string>
    quit(): void
    closeSplash(): void
    setBadge(count: number): void
    /**
     * Downloads a package and hands it to the system's installer, which checks its signature. "offline" when the
     * download can't start; progress reaches from 0 to 1.
     */
    installUpdate(url: string, task: { signal: AbortSignal; onProgress: (ratio: number) => void }): Promise<Outcome>
    /** The query of the address the app was opened with. */
    launchQuery(): Record<string, string>
    /** The app came to the front or left it, for another app or the home screen. */
    onFront(handler: (inFront: boolean) => void): () => void
  }

  network: { onChange(handler: (online: boolean) => void): () => void }

  permission: {
    /** Asks the system, which may ask the user; true when granted. */
    ask(name: Permission): Promise<boolean>
    /** Whether it is granted by now; asks nobody. */
    has(name: 'location'): Promise<boolean>
    openSettings(name?: Permission): Promise<Outcome>
  }

  place: {
    position(system: 'wgs84' | 'gcj02'): Promise<Outcome<Position>>
    /** Where the phone is, or else the position named, with its address. */
    here(at?: Position): Promise<Outcome<PlacePosition>>
    around(at: Position, keyword?: string): Promise<Outcome<Place[]>>
    tips(keyword: string, near?: PlacePosition): Promise<Outcome<Place[]>>
    /** The system's map, at a place. */
    openMap(place: Position & { name: string; address?: string }): Promise<Outcome>
    /** Shows the phone's own position, too; near markers gather in clusters. */
    mapView(element: Element, options: MapOptions): Promise<Outcome<MapView>>
  }

  /** QR, PDF417 and DataMatrix codes; the text read. */
  scan(from: { album: boolean }): Promise<Outcome<string>>

  files: {
    /** Not every phone keeps people to `count`: the first ones are taken, and `onMore` hears that there were others. */
    pickPictures(options: {
      count: number
      from: ('album' | 'camera')[]
      onMore?: () => void
    }): Promise<Outcome<LocalFile[]>>
    /** Full screen, starting at `index`. */
    preview(pictures: string[], index?: number): Promise<Outcome>
    crop(path: string, area: { x: number; y: number; width: number; height: number }): Promise<Outcome<LocalFile>>
    /** Answers with a JPEG; `quality` reaches from 0 to 1. */
    compress(path: string, options?: { quality?: number; maxSide?: number }): Promise<Outcome<LocalFile>>
    /** Answers with the server's text. */
    upload(upload: Upload): Promise<Outcome<string>>
    download(url: string, headers?: Record<string, string>): Promise<Outcome<LocalFile & { status: number }>>
    saveToAlbum(path: string): Promise<Outcome>
  }

  clipboard: { write(text: string): Promise<Outcome> }
  vibrate(): void
  /** Dials the first number in the text: digits, "+" and "-" only. */
  call(phone: string): Promise<Outcome>

  open: {
    /** The system's browser; http and https only. */
    browser(url: string): Promise<Outcome>
    /** An outside app by its own scheme or Android package; "notInstalled" when it isn't there. */
    app(target: { scheme?: string; package?: string }): Promise<Outcome>
    /** A web view over the app that tells each address it loads, as far as it may know them. */
    webView(url: string, onAddress: (url: string) => void): { close(): void; closed: Promise<unknown> }
  }

  wechat: WeChat
  apple: { signIn(): Promise<Outcome<{ openid: string; fullName: string }>> }
  alipay: {
    /** Opens Alipay at the gateway address of a payment. */
    openAddress(address: string): Promise<Outcome>
    /** Alipay's own payment sheet for a trade number. */
    payTrade(tradeNo: string): Promise<Outcome<string>>
  }

  push: { start(events: PushEvents): void }

  /** Fails with a reason only when no answer came. */
  http(request: HttpRequest): Promise<Outcome<HttpAnswer>>
  socket(url: string, events: SocketEvents): Socket
}
