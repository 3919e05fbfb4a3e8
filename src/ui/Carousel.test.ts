import { defineComponent, h } from 'vue'
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openApp } from '../../tests/app'
import { navigateBack, navigateTo } from '../engine/stack'
import Carousel from './Carousel.vue'

const Elsewhere = () => '别的页面'

async function openCarousel(props: {
  items: string[]
  autoplay?: number
  loop?: boolean
  vertical?: boolean
  style?: object
}) {
  const seen: number[] = []
  const taps: string[] = []
  const Page = defineComponent(
    () => () =>
      h(
        Carousel<string>,
        { ...props, onChange: (index) => seen.push(index) },
        { default: ({ item }: { item: string }) => h('p', { onClick: () => taps.push(item) }, item) },
      ),
  )
  const pages = { 'pages/scan/index': Page, 'pages/cart/otherPageCart': Elsewhere }
  const app = await openApp({ at: 'pages/scan/index', pages })
  await app.sees(props.items[0]!)
  return { app, seen, taps }
}

test('it goes round by itself while it can be seen', async () => {
  const { app, seen } = await openCarousel({ items: ['一', '二'], autoplay: 150 })
  await app.sees('二')
  await app.sees('一')
  navigateTo('pages/cart/otherPageCart')
  await app.sees('别的页面')
  const { length } = seen
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(seen).toHaveLength(length)
  navigateBack()
  await expect.poll(() => seen.length).toBeGreaterThan(length)
})

test('one above another, its items are as high as their place, however high their text', async () => {
  const { app } = await openCarousel({
    items: ['一', '二'],
    vertical: true,
    style: { height: '20px', lineHeight: '24px' },
  })
  expect((await app.sees('一')).parentElement!.offsetHeight).toBe(20)
})

test('it follows the finger, round its ends or not', async () => {
  const swipe = async (shown: string, by: number) => {
    const slide = (await app.sees(shown)).parentElement!
    const from = { x: 200, y: 5 }
    await userEvent.dragAndDrop(slide, slide, { sourcePosition: from, targetPosition: { x: 200 + by, y: 5 } })
  }
  let { app, taps } = await openCarousel({ items: ['一', '二', '三'] })
  await swipe('一', 150)
  await swipe('三', 20)
  await swipe('三', -150)
  await app.sees('一')
  expect(taps).toEqual([])
  await app.tap('一')
  expect(taps).toEqual(['一'])
  ;({ app, taps } = await openCarousel({ items: ['一', '二'], loop: false }))
  await swipe('一', 150)
  await swipe('一', -150)
  await app.sees('二')
})
