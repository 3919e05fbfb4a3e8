import { config } from '../base/config'
import { device, type Socket } from '../device'
import { onAppEnd } from '../engine/stack'
import { useAppStore } from './socketStatus'
import { num } from './clean'
import { clientCode } from './request'
import { session } from './session'

export interface SocketMessage {
  code: number
  data: unknown
  /** Names the request that it answers. */
  other?: { type?: string }
}

/** What a waiting page asks again and again. */
export interface SocketRequest {
  platform: 'user'
  request: { type: string }
}

const reconnectAfter = 5000
const reconnections = 5
const longestPause = 30_000

/**
 * The one connection to the merchants' tills, opened with the signed-in user's key. It tells two events: `callbackFn`
 * with each message that carries data, and `connectError` when it has given up reconnecting; the next `init` tries
 * again. It doesn't give up while a page hears its till, through `useTill`.
 */
export class SocketClient extends EventTarget {
  private socketTask: Socket | undefined
  /** Where `socketTask` leads; it names the user's key. */
  private address = ''
  private openSocket = false
  private connectNum = 1
  private hearers = 0
  private heartbeatInterval: ReturnType<typeof setInterval> | undefined
  private reconnectTimeOut: ReturnType<typeof setTimeout> | undefined

  /** `timeout` is the time between two heartbeats; the server's address is a setting unless one is given. */
  constructor(
    private readonly timeout = 3000,
    private readonly url?: string,
  ) {
    super()
  }

  /** Hears the tills; answers with how to stop. */
  listen(hear: (message: SocketMessage) => unknown): () => void {
    const step = (event: Event) => hear((event as CustomEvent<SocketMessage>).detail)
    this.addEventListener('callbackFn', step)
    this.hearers++
    return () => {
      this.removeEventListener('callbackFn', step)
      this.hearers--
    }
  }

  /** Connects with the stored key, unless a connection with this key is open or opening: `anew` where it may have died unnoticed. */
  init(anew = false): void {
    this.connectNum = 1
    this.connect(anew)
  }

  private connect(anew = false): void {
    const key = session.socketKey
    const address = key && `${this.url ?? config.websocketUrl}?socket_key=${encodeURIComponent(key)}`
    if (!anew && this.socketTask && this.address === address) return
    this.drop()
    if (!key) return
    const task = device.socket(address, {
      open: () => {
        if (task === this.socketTask) this.opened()
      },
      message: (text) => {
        if (task === this.socketTask) this.received(text)
      },
      close: () => {
        if (task === this.socketTask) this.closed()
      },
    })
    this.socketTask = task
    this.address = address
    onAppEnd(this.drop)
  }

  /** Without a connection the message is lost; whoever waits repeats it. */
  send(message: SocketRequest | 'heartbeat'): void {
    if (!this.openSocket) return
    if (message !== 'heartbeat') log('sent', message.request.type)
    this.socketTask?.send(message === 'heartbeat' ? message : JSON.stringify({ ...message, client: clientCode() }))
  }

  /** It reconnects while a key is stored: to stay closed, remove the key first. */
  close(): void {
    this.socketTask?.close()
  }

  private opened(): void {
    this.connectNum = 1
    this.setOpen(true)
    this.heartbeatInterval = setInterval(() => this.send('heartbeat'), this.timeout)
  }

  private received(text: string): void {
    const message = readMessage(text)
    if (!message) return
    if (message.other?.type) log('received', message.other.type)
    if (message.data) this.dispatchEvent(new CustomEvent('callbackFn', { detail: message }))
  }

  private closed(): void {
    this.drop()
    const pause = Math.min(longestPause, reconnectAfter * Math.max(1, this.connectNum - reconnections))
    this.reconnectTimeOut = setTimeout(() => this.reconnect(), pause)
  }

  private reconnect(): void {
    if (this.connectNum <= reconnections || this.hearers) {
      this.connectNum++
      this.connect()
    } else {
      this.connectNum = 1
      this.dispatchEvent(new Event('connectError'))
    }
  }

  /** Leaves the connection, whatever its state, and hears no more of it. */
  private readonly drop = (): void => {
    clearInterval(this.heartbeatInterval)
    clearTimeout(this.reconnectTimeOut)
    const task = this.socketTask
    this.socketTask = undefined
    if (this.openSocket) this.setOpen(false)
    task?.close()
  }

  private setOpen(open: boolean): void {
    this.openSocket = open
    useAppStore().setSocketStatus(open)
  }
}

function readMessage(text: string): SocketMessage | undefined {
  try {
    const message = JSON.parse(text) as SocketMessage
    return { ...message, code: num(message.code) }
  } catch {
    return undefined
  }
}

/** Only the kind: contents and the key are nobody's business. */
function log(what: string, type: string): void {
  if (config.logs) console.info(`Socket ${what}: ${type}`)
}

export const socket = new SocketClient()
