declare const __APP_VERSION__: string

declare module 'leaflet/src/*' {
  export * from 'leaflet'
}
