import type { WidgetLink } from '../../src/domain/web/links'
import type { FlashSale, GoodsRow } from './goods'

/*
 * What the page builder's widgets are made of. Lengths are px of its canvas, which is 375 wide.
 */

/** Every widget has these: its distance from the edges and its neighbours, and what shows there. */
export interface RootStyles {
  root_bg_color: string
  padding_horizontal: number
  padding_top: number
  padding_bottom: number
}

interface Linked {
  link?: WidgetLink
}
export interface PictureItem extends Linked {
  url: string
}
interface NavigationItem extends PictureItem {
  name: string
}
export interface GraphicItem extends PictureItem {
  title: string
  subtitle: string
  bg_color: string
  title_color: string
  subtitle_color: string
}
interface CouponItem extends Linked {
  id: number
  /** In yuan. */
  money: string
  /** Such as "满199可用". */
  condition: string
  name: string
}
/** A goods of a goods group or of the "tabs" widget. */
export interface GroupGoods extends GoodsRow {
  sell_price: string
  lineation_price: string
}

/** The content and styles of each kind of widget. */
export interface Widgets {
  search: {
    content: { text: string }
    styles: { bg_color: string; text_align: string; border_radius: number; icon_color: string; color: string }
  }
  search2: {
    content: { text: string }
    styles: {
      bg_color: string
      text_align: string
      border_radius: number
      bd_color: string
      icon_color: string
      color: string
      img_width: number
      img_height: number
    }
  }
  banner: {
    content: { data: PictureItem[] }
    styles: {
      border_radius: number
      banner_img_height: number
      /** "dot" or "line"; "number" counts the slides. */
      indicator_style: 'dot' | 'line' | 'number'
      indicator_align: 'left' | 'center' | 'right'
      indicator_color: string
    }
  }
  navigation: {
    /** `row` entries stand side by side; more than two rows make further pages. */
    content: { style: number; row: number; data: NavigationItem[] }
    styles: { bg_color: string; border_radius: number; img_border_radius: number; color: string }
  }
  rubik: { content: { style: 1 | 2 | 3 | 4 | 5 | 6; data: PictureItem[] }; styles: { margin: number } }
  title: {
    content: Linked & { title: string; subtitle: string; show_more: boolean; more_title: string }
    styles: {
      title_color: string
      title_font_size: number
      subtitle_color: string
      subtitle_font_size: number
      more_color: string
    }
  }
  title2: {
    content: {
      title: string
      hidden_subtitle: boolean
      subtitle_icon: string
      subtitle: string
      show_more: boolean
      more_title: string
      bold_show_more: boolean
    }
    styles: {
      bg_color: string
      border_radius_top: number
      border_radius_bottom: number
      title_color: string
      title_font_size: number
      subtitle_color: string
      subtitle_font_size: number
      more_color: string
    }
  }
  notice: {
    content: { data: { name: string }[]; icon_type: number; icon: string; show_tag: boolean }
    styles: { bg_color: string; border_radius: number; line_color: string; color: string }
  }
  seckill: {
    content: {
      data: FlashSale
      header_bg_type: number
      header_bg_image: string
      header_icon_image: string
      header_title: string
      show_haeder_more: boolean
      header_more_text: string
      style: 1 | 2
      show_title: boolean
      show_sell: boolean
    }
    styles: {
      content_bg_color: string
      border_radius_top: number
      border_radius_bottom: number
      header_bg_color: string
      header_title_color: string
      header_title_size: number
      header_more_color: string
      margin: number
      goods_bg_color: string
      goods_border_radius: number
      title_color: string
      sell_color: string
    }
  }
  goodsgroup: {
    content: {
      style: 1 | 2 | 3 | 4 | 5
      data: GroupGoods[]
      show_title: boolean
      show_price: boolean
      show_scribing_price: boolean
      show_btn: boolean
      btn_text: string
    }
    styles: {
      margin: number
      content_bg_color: string
      border_radius_top: number
      border_radius_bottom: number
      bg_color: string
      goods_border_radius: number
      title_color: string
      title_font_size: number
      price_color: string
      price_font_size: number
      scribing_price_color: string
      scribing_price_font_size: number
    }
  }
  graphic: {
    content: { data: GraphicItem[] }
    styles: { border_radius_top: number; border_radius_bottom: number }
  }
  tabs: {
    content: { data: { name: string; data: GroupGoods[] }[] }
    styles: { color: string; active_color: string; goods_border_radius: number }
  }
  video: { content: { url: string; poster: string }; styles: { border_radius: number } }
  coupon: {
    content: { data: CouponItem[] }
    styles: { bg_color: string; color: string; border_radius: number }
  }
  blank: { content: object; styles: { height: number } }
  separate: { content: { separate: 'solid' | 'dashed' | 'dotted' }; styles: { line_color: string } }
  platform: { content: object; styles: object }
  tabs2: { content: object; styles: object }
  navigation2: { content: object; styles: object }
}

export type WidgetName = keyof Widgets
export type WidgetRecord = {
  [Name in WidgetName]: {
    name: Name
    show: boolean
    content: Widgets[Name]['content']
    styles: Widgets[Name]['styles'] & RootStyles
  }
}[WidgetName]

export interface BuiltPage {
  common: { title: string; background: string }
  content: WidgetRecord[]
}

export function widget<Name extends WidgetName>(
  name: Name,
  content: Widgets[Name]['content'],
  styles: Widgets[Name]['styles'] & Partial<RootStyles>,
): WidgetRecord {
  const root = { root_bg_color: 'transparent', padding_horizontal: 12, padding_top: 5, padding_bottom: 5 }
  return { name, show: true, content, styles: { ...root, ...styles } } as WidgetRecord
}
