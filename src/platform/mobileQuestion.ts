import { engine, navigateBack, navigateTo, type Page } from '../engine/stack'
import { ask, feedback } from '../ui/feedback'

const mobileQuestion = { title: '提示！', content: '为了给您提供更好的服务，请绑定手机号', stays: true }

/** Several requests of a page may need the number; one question serves them all, as long as the page is on screen. */
export async function askForMobile(askedBy?: Page): Promise<void> {
  const { content } = mobileQuestion
  const isAsked = feedback.questions.some(({ shown, page }) => page === askedBy && shown.content === content)
  if (!askedBy || engine.top !== askedBy || isAsked) return
  if (await ask(mobileQuestion)) navigateTo('packagePageC/pages/bindMobile/index')
  else navigateBack()
}
