import type { PagePath } from '../base/pageList'
import { engine, later, navigateTo, redirectTo, type Page } from '../engine/stack'
import { wanted } from '../ui/wanted'
import type { ApiResult } from './request'
import { session } from './session'

const signInPages = [
  'otherPages/pages/login/index',
  'otherPages/pages/login/miniLogin',
  'otherPages/pages/login/H5Login',
]
const openOverSignIn = ['otherPages/pages/login/messageInput', 'otherPages/pages/otherweb/index']

/** Over a sign-in page only the SMS code and the agreements open; every other push is dropped. */
export const loginNavigateGuard = (path: PagePath): boolean =>
  !signInPages.includes(engine.top?.path ?? '') || openOverSignIn.includes(path)

const isSignInStep = (page?: Page) => page?.path.startsWith('otherPages/pages/login/')

/** The page below the sign-in's steps and the agreement opened from them; without those, the page on screen. */
export const askingPage = () =>
  engine.stack.findLast(
    (page, at, stack) => !isSignInStep(page) && !(openOverSignIn.includes(page.path) && isSignInStep(stack[at - 1])),
  )

function askForSignIn(): void {
  if (!session.token && askingPage() === engine.top) navigateTo('otherPages/pages/login/index')
}

interface Sent {
  token?: string
  /** The page that was on screen when the request was made. */
  askedBy?: Page
  /** Whether a missing sign-in opens the sign-in page. */
  redirect: boolean
}

/** What concerns the whole app in an answer: signed out, mobile number needed, service stopped. */
export function actOnCode<T>(answer: ApiResult<T>, { token = '', askedBy, redirect }: Sent): ApiResult<T> {
  switch (answer.code) {
    case 401:
    case 403: {
      // An answer to an older token says nothing about the sign-in made since.
      if (token === session.token) {
        session.token = ''
        // What was asked at the sign-in leads nobody there again who has backed out of it.
        if (redirect && !isSignInStep(askedBy)) later(1500, askForSignIn)
      }
      const msg = answer.code === 401 ? '登录过期请重新登录' : '请先登录'
      return { code: answer.code, msg } as ApiResult<T>
    }
    case 5000: {
      const stopPage = 'packagePageC/pages/statusCodePage/stropPayPage'
      if (engine.top?.path !== stopPage) redirectTo(stopPage, { msg: answer.msg })
      return { code: 5000 } as ApiResult<T>
    }
    case 4002:
      // A sign-in asks whose it is while its own page is still there, which is no place for the question.
      if (isSignInStep(askedBy) || askedBy?.path === 'packagePageC/pages/bindMobile/index') return answer
      // Where the question doesn't come, the answer's own words still say what is missing.
      void wanted(import('./mobileQuestion'), 'step').then(
        ({ askForMobile }) => askForMobile(askedBy),
        () => undefined,
      )
      return answer
    default:
      return answer
  }
}
