import { hashCode } from '../../game/core/texts';
import type { MakersServers } from './MakersServers';
import { route, type Service } from './Service';

const BACKGROUNDS = ['#5CC4F5', '#C98AEC', '#8BDD4E', '#FF9A85', '#FFC94D'];
const SKINS = ['#FFDDB8', '#E8B184', '#B97A4E', '#8A5634'];
const HAIRS = ['#3C2D19', '#A8622F', '#F6A21B', '#B02F3C', '#5E2388'];

function drawFace(name: string): string {
  const pick = (colours: string[], salt: string) =>
    colours[Math.abs(hashCode(name + salt) >> 2) % colours.length];
  return `<svg xmlns="http://www.w3.org/2000/svg" width="128" height="128">
    <rect width="128" height="128" fill="${pick(BACKGROUNDS, 'sky')}"/>
    <ellipse cx="64" cy="132" rx="48" ry="36" fill="#FFFDF4"/>
    <circle cx="64" cy="52" r="36" fill="${pick(HAIRS, 'hair')}"/>
    <path d="M35 56Q56 52 70 36Q78 50 93 56C95 110 33 110 35 56" fill="${pick(SKINS, 'skin')}"/>
    <path d="M53 63v4M75 63v4M55 79q9 8 18 0" fill="none" stroke="#3C2D19" stroke-width="5" stroke-linecap="round"/>
  </svg>`;
}

/** The photos of the accounts that players sign in with: a face of its own for each name. */
export function photos(_servers: MakersServers) {
  return {
    routes: [route('GET /photos/:name', ({ name }) => ({ status: 200, svg: drawFace(name) }))],
  } satisfies Service;
}
