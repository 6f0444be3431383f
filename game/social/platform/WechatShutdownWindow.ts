import { Messages } from '../../bundles/Messages';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { vandrel } from '../../vandrel';

const STYLE = defineStyles('WechatShutdownWindow', { textWidth: 650, textHeight: 400, buttonWidth: 280 });

const NOTICE = '亲爱的玩家：\n《Quonder》微信版即将停止运营。\n感谢您一直以来的支持与陪伴！';

/** Tells the players of another game's WeChat edition that it ends. They read Chinese. */
export class WechatShutdownWindow extends VandrelWindow<[]> {
  override onWindowLoaded(): void {
    const content = createBalancedText(NOTICE, FONTS.WINDOW_TEXT, STYLE.textWidth, STYLE.textHeight);
    const button = { text: Messages.get('OK'), width: STYLE.buttonWidth };
    super.onWindowLoaded({ name: 'wechatshutdownwindow', title: '停运公告', content, button });
  }
}

registerPlacement('wechatShutdown', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 10000,
  once: true,
  filter: () => vandrel.config.name === 'quonder' && connector.info.source === connector.WECHAT,
  action: () =>
    vandrel.focusManager.showWindow({ focus: 'WechatShutdownWindow' }, () => new WechatShutdownWindow()),
});
