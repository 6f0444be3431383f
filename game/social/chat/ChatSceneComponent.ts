import { parseInterval } from '../../core/intervals';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Placements } from '../../missions/placements/Placements';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import type { SceneNode } from '../../scenes/components/sceneNode';
import { registerComponent } from '../../scenes/prefabs/registry';
import { vandrel } from '../../vandrel';
import { Chat } from './Chat';
import { ChatHeader } from './ChatHeader';
import { ChatInput } from './ChatInput';
import { ChatView } from './ChatView';
import { getFrames } from './chatStyles';

const { CRM } = vandrelEvents.STATS;

export class ChatSceneComponent extends ScriptComponent<object, SceneNode> {
  /** A scene that is built anew, as after an import of progress, has no arguments. */
  private get chat(): Chat {
    return (this.context.params?.args as [Chat] | undefined)?.[0] ?? vandrel.chat;
  }

  override onAttach(): void {
    const scene = this.node.sceneComponent!;
    scene.setBundles(this.listBundles());
    scene.setStyling({ scale9: getFrames().chat_bg });
  }

  listBundles(): string[] {
    return ['chat'];
  }

  buildChatHeader(): ChatHeader {
    return new ChatHeader(this.chat);
  }

  buildChatView(): ChatView {
    return new ChatView(this.chat);
  }

  buildChatInput(): ChatInput {
    return new ChatInput(this.chat);
  }

  override onReady(): void {
    const { chat } = this;
    vandrel.placements.run(Placements.INTERMEDIATE);
    for (const event of listVisitEvents(chat)) vandrel.playSession.logEventOnce(event);
    if (chat.hasUnread) chat.markAsRead();
  }
}

/** How well support has served the player who comes to look. */
export function listVisitEvents(chat: Chat): string[] {
  const last = chat.getLastMessage();
  const question = chat.getLastMessage(true);
  if (!last) return [];
  const deadline = Number(question?.getDate()) + parseInterval(Chat.LATE_REPLY_INTERVAL);
  if (!chat.hasUnread) return last === question && deadline > Date.now() ? [CRM.UNANSWERED] : [];
  if (!last.isResponse) return [];
  const events: string[] = [CRM.REPLY];
  if (last.status === 'resolved') events.push(CRM.RESOLVED);
  if (Number(last.getDate()) > deadline) events.push(CRM.LATE_REPLY);
  return events;
}

registerComponent('ChatSceneComponent', ChatSceneComponent);
