import type { PageTable } from '../../engine/declared'

interface Cropping {
  /** With `select`, it starts from `selectImgSrc` in the place of the picker. */
  query: { select?: 1; selectImgSrc?: string }
  /** The stored picture's `base_uri`. */
  tells: { uplaodCard: string }
}

declare module '../../engine/declared' {
  interface Pages {
    'pages/my/cropper': Cropping
    'pages/my/idCropper': Cropping
    'page_other/pages/share_business/index': {}
  }
}

const cropper = () => import('./CropperPage.vue')

export default {
  'pages/my/cropper': cropper,
  // An ID card measures 85.6 by 54 mm.
  'pages/my/idCropper': [cropper, { ratio: 85.6 / 54 }],
  'page_other/pages/share_business/index': () => import('./SamplePage.vue'),
} satisfies PageTable
