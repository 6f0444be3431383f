import { element } from '../element';
import type { PhoneHost } from '../host/PhoneHost';
import { button, row, switcher } from './widgets';

const LAYOUTS = { Upright: [390, 760], Square: [768, 768], Wide: [844, 390] } as const;
const BEZEL = 16;

/** The game in a frame of a phone's size, with the phone's own keys under it. */
export class Stage {
  readonly node: HTMLElement;
  private readonly frame = element('iframe', { name: 'game', title: 'The game', allow: 'autoplay' });
  private readonly room = element('div', { className: 'room' }, this.frame);
  private readonly homeKey = this.createKey('Background', (phone) =>
    phone.setForeground(!phone.isForeground),
  );
  private readonly offlineKey = this.createKey('Offline', ({ plugins }) => {
    const { network } = plugins.platform.controls;
    network.set(network.get() === 'online' ? 'offline' : 'online');
  });
  private size: readonly [width: number, height: number] = LAYOUTS.Upright;

  constructor() {
    const layouts = switcher(Object.keys(LAYOUTS) as (keyof typeof LAYOUTS)[], (name) => {
      this.size = LAYOUTS[name];
      this.fit();
    });
    const backKey = this.createKey('Back', (phone) => phone.pressBack());
    const restartKey = button('Restart', () => this.open({}));
    const keys = row(backKey, this.homeKey, this.offlineKey, restartKey);
    this.node = element('main', { className: 'stage' }, row(...layouts), this.room, keys);
    new ResizeObserver(() => this.fit()).observe(this.room);
  }

  /** Undefined while the page loads. */
  get phone(): PhoneHost | undefined {
    return (this.frame.contentWindow as typeof globalThis | null)?.phone;
  }

  get phoneName(): string {
    return new URLSearchParams(location.search).get('phone') ?? '';
  }

  /** Starts the game with these options of its address, on the same phone unless they name another. */
  open({ phone = this.phoneName, ...options }: Record<string, string>): void {
    const named: Record<string, string> = phone ? { phone } : {};
    history.replaceState(null, '', phone ? `?${new URLSearchParams(named)}` : location.pathname);
    this.frame.src = `./?${new URLSearchParams({ ...named, ...options })}`;
  }

  update(): void {
    const isAway = this.phone?.isForeground === false;
    this.frame.classList.toggle('away', isAway);
    this.homeKey.ariaPressed = String(isAway);
    this.offlineKey.ariaPressed = String(this.phone?.plugins.platform.controls.network.get() === 'offline');
  }

  private createKey(label: string, press: (phone: PhoneHost) => void): HTMLButtonElement {
    return button(label, () => {
      if (this.phone) press(this.phone);
      this.update();
    });
  }

  private fit(): void {
    const [width, height] = this.size;
    const { clientWidth, clientHeight } = this.room;
    const scale = Math.min(1, (clientWidth - BEZEL) / width, (clientHeight - BEZEL) / height);
    Object.assign(this.frame.style, { width: `${width}px`, height: `${height}px`, scale: String(scale) });
  }
}
