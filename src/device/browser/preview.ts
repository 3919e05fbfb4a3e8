/*
 * Shows pictures in an overlay and answers `done` at once, before it closes.
 */
import type { Outcome } from '../types'
import { done } from './outcome'
import { overlay } from './overlay'
import Preview from './Preview.vue'

export function preview(pictures: string[], index = 0): Outcome {
  void overlay(Preview, { pictures, index })
  return done
}
