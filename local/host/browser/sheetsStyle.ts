/** Plain and grey on purpose: nobody should take a sheet of the phone for a window of the game. */
export const SHEETS_STYLE = `
* { box-sizing: border-box; margin: 0; }
.sheet { position: fixed; inset: 0; z-index: 20; display: flex; justify-content: center;
  font: 15px / 1.4 system-ui, sans-serif; color: #1d2330; }
section { display: flex; flex-direction: column; gap: 16px; width: 100%; }
h1 { font-size: 19px; font-weight: 600; }
p { margin-top: 4px; white-space: pre-line; overflow-wrap: anywhere; opacity: .72; }
footer { display: flex; flex-wrap: wrap; gap: 8px; }
footer:empty { display: none; }
button { flex: 1 0 auto; padding: 11px 16px; border: 0; border-radius: 22px; background: #e6e9f0;
  font: inherit; font-weight: 600; color: #1d2330; cursor: pointer; }
button:first-child { background: #2f63d8; color: #fff; }
button:active { filter: brightness(.9); }

.dialog { align-items: flex-end; background: rgb(0 0 0 / 50%); }
.dialog section { max-width: 480px; max-height: 100%; overflow: auto; padding: 24px 20px;
  border-radius: 22px 22px 0 0; background: #fff; animation: rise .2s ease-out; }
.dialog button:first-child { flex-basis: 100%; }

.video, .page { background: #10131c; color: #fff; }
.video section { max-width: 560px; padding: 20px; }
.film { flex: 1; display: flex; gap: 16px; align-items: center; justify-content: center;
  border-radius: 16px; background: linear-gradient(140deg, #3b2f8f, #1583a6); }
.film i { width: 36px; height: 36px; border-radius: 50%; background: #ffd45c;
  animation: hop .5s ease-in-out infinite alternate; }
.film i:nth-child(2) { background: #ff8a7a; animation-delay: -.17s; }
.film i:nth-child(3) { background: #7be0b0; animation-delay: -.34s; }
.progress { height: 4px; background: #ffd45c; transform-origin: left; animation: run var(--duration) linear; }
.page section { flex-flow: row wrap; align-content: flex-start; align-items: center; gap: 0; }
.page header { flex: 1; padding: 0 16px; }
.page footer { align-items: center; height: 60px; padding-right: 10px; }
.page iframe { order: 1; width: 100%; height: calc(100% - 60px); border: 0; background: #fff; }

.notification { bottom: auto; z-index: 21; padding: 10px; pointer-events: none; }
.notification section { gap: 10px; max-width: 420px; padding: 14px 16px; border-radius: 18px; background: #fff;
  box-shadow: 0 6px 24px rgb(0 0 0 / 35%); pointer-events: auto; animation: drop .25s ease-out; }
.notification h1, .strip h1 { font-size: 15px; }
.notification button, .strip button { padding: 6px 14px; }

/* Not quite opaque: behind an opaque strip, a browser without a graphics card leaves out the wrong end of the canvas. */
.strip { top: auto; z-index: 19; height: var(--height); background: rgb(35 42 59 / 99%); color: #fff; }
.strip section { flex-direction: row; align-items: center; justify-content: center; text-align: center; }
.strip p { margin: 0; font-size: 12px; }

@keyframes rise { from { transform: translateY(100%); } }
@keyframes drop { from { transform: translateY(-120%); } }
@keyframes hop { from { transform: translateY(22px); } to { transform: translateY(-22px); } }
@keyframes run { from { transform: scaleX(0); } }
`;
