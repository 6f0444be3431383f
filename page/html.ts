import { type Build, bootConfig, connectorAttributes } from './bootConfig';
import type { Deployment } from './deployments/Deployment';
import { RESTART_TEXTS } from './restartTexts';

/** A file that the first scene will ask for. */
export interface StartFile {
  address: string;
  kind: 'fetch' | 'font' | 'script';
  /** The screens on which it is needed. */
  media?: string;
}

export interface PageParts extends Build {
  deployment: Deployment;
  /** Addresses of the scripts, in the order in which they run. */
  scripts: { engine: string; foundation: string; game: string; connector: string };
  style: string;
  startFiles: StartFile[];
  /** The loading picture stands in the page itself, so that it shows with the page's first paint. */
  loadingPicture: string;
  /** Goes before every script: the host of a developer's machine. */
  head?: string;
}

/**
 * By now the other scripts have nearly come, with the whole network for themselves; the files follow them. The first
 * graphics context takes long, and there is nothing else to do yet. The canvas gets the size that most phones will
 * give it, the page and one pixel: each later change makes the page wait for the GPU.
 */
const WHILE_SCRIPTS_COME = `document.head.append(document.getElementById('startFiles').content);
engineLibrary.decodeAhead();
((canvas, ratio) => {
  canvas.width = Math.round((innerWidth + 1) * ratio);
  canvas.height = Math.round((innerHeight + 1) * ratio);
  engineLibrary.prepareGraphics(canvas);
})(document.getElementById('GameCanvas'), Math.min(3, devicePixelRatio));`;

/** A script that does not come takes the game's own dialogs with it, so the page has one of its own. */
const WITHOUT_SCRIPT = `<template id="withoutScript"><div id="htmlRestartWindow"><div>
<h1></h1>
<p></p>
<button onclick="location.reload()"></button>
</div></div></template>
<script>var restartTexts = ${JSON.stringify(RESTART_TEXTS)};
function showWithoutScript(cause) {
  if (document.getElementById('htmlRestartWindow')) return;
  var dialog = document.getElementById('withoutScript').content.cloneNode(true);
  var texts = restartTexts[navigator.language.slice(0, 2)] || restartTexts.en;
  var parts = { h1: 'Server.Title', p: cause + '.Description', button: 'Reload' };
  for (var part in parts) dialog.querySelector(part).textContent = texts['RestartWindow.' + parts[part]];
  document.body.appendChild(dialog);
}
var isStartLate;
addEventListener('connector:startFailed', function () {
  isStartLate = !document.getElementById('htmlRestartWindow');
  showWithoutScript('Server');
});
addEventListener('connector:startResumed', function () {
  if (isStartLate) document.getElementById('htmlRestartWindow').remove();
});</script>
<script>var isWebViewYoung = null ?? true;</script>`;
const SCRIPT_ATTRIBUTES = `crossorigin="anonymous" onerror="showWithoutScript('Connection')"`;
/**
 * A script that comes empty, or as a hotel's login page, raises no "error" of its element: it only leaves nothing. So
 * does one that a web view is too old to read, and such a web view has not read the line with the "??" either.
 */
const AFTER_SCRIPTS = `if (!(window.engineLibrary && window.vandrel && window.connector))
  showWithoutScript(window.isWebViewYoung ? 'Connection' : 'WebView');`;

export function renderPage(parts: PageParts): string {
  const { version, deployment, scripts, style, startFiles, loadingPicture, head } = parts;
  // "<" could end the script element early.
  const config = JSON.stringify(bootConfig(parts, deployment)).replace(/</g, '\\u003c');
  const data = Object.entries(connectorAttributes(version, deployment))
    .map(([name, value]) => ` data-${name}="${escapeAttribute(value)}"`)
    .join('');
  const preloads = [
    ...listConnectorFiles(deployment),
    ...startFiles.map((file) => ({ ...file, address: deployment.staticUrl + file.address })),
  ].map(renderPreload);
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>Quillery</title>
<meta name="theme-color" content="#E57704">
<link rel="icon" type="image/gif" href="favicon.ico">
<meta name="viewport" content="width=device-width, initial-scale=1, minimum-scale=1, maximum-scale=1, user-scalable=no, viewport-fit=cover">
<meta name="apple-mobile-web-app-capable" content="yes">
<meta name="mobile-web-app-capable" content="yes">
<meta name="apple-mobile-web-app-status-bar-style" content="black-translucent">
<meta name="format-detection" content="telephone=no">
<style>${style}</style>
${head ?? ''}</head>
<body>
<div id="loading">${loadingPicture}</div>
<script>document.quillery = ${config};</script>
<canvas id="GameCanvas" width="48" height="72" style="position:absolute;left:-100000px"></canvas>
${WITHOUT_SCRIPT}
<script>var engine = 'html5';</script>
<script src="${scripts.engine}" ${SCRIPT_ATTRIBUTES}></script>
<template id="startFiles">
${preloads.join('')}</template>
<script>${WHILE_SCRIPTS_COME}</script>
<script src="${scripts.foundation}" ${SCRIPT_ATTRIBUTES}></script>
<script src="${scripts.game}" ${SCRIPT_ATTRIBUTES}></script>
<script src="${scripts.connector}" ${SCRIPT_ATTRIBUTES}${data}></script>
<script>${AFTER_SCRIPTS}</script>
</body>
</html>
`;
}

/** The connector's first request, which all else waits for. */
function listConnectorFiles({ remoteConfig }: Deployment): StartFile[] {
  return remoteConfig ? [{ address: `${remoteConfig}/quillery/config.json`, kind: 'fetch' }] : [];
}

/** Only what is asked for in the same way is taken from a preload: plugin scripts too come without credentials. */
function renderPreload({ address, kind, media }: StartFile): string {
  const screens = media ? ` media="${media}"` : '';
  return `<link rel="preload" as="${kind}" crossorigin="anonymous" href="${address}"${screens}>\n`;
}

function escapeAttribute(text: string): string {
  return text.replace(/&/g, '&amp;').replace(/"/g, '&quot;');
}
