/** How somebody plays. */
export interface Way {
  name: string;
  /** The second one signs in to the first one's account. */
  phones: 1 | 2;
  /** Share of the sittings without a connection. */
  offline: number;
  /** What is answered on the phone's sheets, each as often as it is listed. */
  store: string[];
  video: string[];
  /** Controls that draw the finger, by their names and texts. */
  likes: RegExp;
}

const GIFTS = 'claim|collect|free|minigame|weekly|sticker|prize';

export const THRIFTY: Way = {
  name: 'never pays, and is often offline',
  phones: 1,
  offline: 0.5,
  store: ['cancel'],
  video: ['close', 'close', 'fail', 'finish'],
  likes: new RegExp(GIFTS, 'i'),
};

export const WATCHER: Way = {
  name: 'watches every video',
  phones: 1,
  offline: 0,
  store: ['cancel'],
  video: ['finish'],
  likes: new RegExp(`${GIFTS}|video|watch|flyingad|##`, 'i'),
};

export const BUYER: Way = {
  name: 'buys everything, on two phones',
  phones: 2,
  offline: 0,
  store: ['pay', 'pay', 'pay', 'pay', 'pay', 'pending', 'fail', 'cancel'],
  video: ['finish', 'close'],
  likes: new RegExp(`${GIFTS}|\\$|buy|offer|sale|piggy`, 'i'),
};
