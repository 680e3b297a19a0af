/**
 * Draws the pictures of the guide: `npm run picture:guide`. A phone with a simple scene of the app, seen from the
 * top; its lower edge disappears behind the white sheet of the page.
 */
import { mkdirSync, readFileSync } from 'node:fs';
import { chromium as browser } from '@playwright/test';
import { chromium } from './chromium.ts';

const icon = (name: string, size: number, color: string, style = 'regular'): string => {
  const file = `node_modules/@phosphor-icons/core/assets/${style}/${name}${style === 'regular' ? '' : `-${style}`}.svg`;
  const shape = readFileSync(file, 'utf8').replace(/^<svg[^>]*>|<\/svg>$/g, '');
  return `<svg viewBox="0 0 256 256" width="${size}" height="${size}" fill="${color}">${shape}</svg>`;
};
const fonts = ['latin', 'latin-ext'].map((subset) => {
  const file = readFileSync(
    `node_modules/@fontsource-variable/onest/files/onest-${subset}-wght-normal.woff2`,
    'base64',
  );
  return `@font-face { font-family: ${subset}; font-weight: 100 900; src: url(data:font/woff2;base64,${file}) }`;
});
const green = '#3a772c';
const disc = (name: string, size: number, look = 'background:#e8f3e5', color = green): string =>
  `<i class="disc" style="width:${size}px;height:${size}px;${look}">${icon(name, size * 0.55, color)}</i>`;
const line = (width: number, look = ''): string => `<i class="line" style="width:${width}%;${look}"></i>`;
const row = (name: string, first: number, second: number): string =>
  `<div class="row">${disc(name, 30)}<span>${line(first)}${line(second, 'opacity:.5')}</span></div>`;
const tile = (name: string, width: number): string => `<div class="card tile">${disc(name, 32)}${line(width)}</div>`;
const favourite = (name: string, look?: string): string =>
  `<div class="favourite">${disc(name, 44, look ?? 'background:#ffffff2e', '#fff')}<i class="line" style="width:70%;background:#ffffff8c"></i></div>`;
const pin = (left: number, top: number, size: number, color: string): string =>
  `<i style="position:absolute;left:${left}px;top:${top}px;filter:drop-shadow(0 4px 5px #0f2a1b40)">${icon('map-pin', size, color, 'fill')}</i>`;

const scenes = [
  `<div class="top" style="height:132px"></div>
   <div class="card" style="margin-top:-62px;border-bottom:4px solid #489337">
     <div class="between">${line(32)}${icon('credit-card', 24, '#489337')}</div><b class="sum">84 320,<small>17 ₽</small></b></div>
   <div class="card">${row('bank', 70, 40)}${row('identification-card', 52, 66)}${row('file-text', 62, 34)}</div>
   <div class="card float" style="right:-46px;top:232px">${disc('copy', 34)}<span>${line(100)}${line(60, 'opacity:.5')}</span></div>`,
  `<div class="top" style="height:110px"><h1></h1></div>
   <div class="tiles" style="margin-top:-34px">${tile('device-mobile', 80)}${tile('house-simple', 60)}${tile('wifi-high', 72)}${tile('car', 54)}${tile('currency-rub', 64)}${tile('arrows-left-right', 76)}</div>
   <div class="card float" style="left:-46px;top:196px"><i class="disc" style="width:34px;height:34px;background:#489337">${icon('check', 20, '#fff', 'bold')}</i><span>${line(100)}${line(66, 'opacity:.5')}</span></div>`,
  `<svg class="map" viewBox="0 0 232 400"><rect width="232" height="400" fill="#eaf1ea"/>
     <path d="M-10 250C50 230 90 300 150 276S220 230 250 240V410H-10Z" fill="#cfe4ee"/><rect x="18" y="78" width="62" height="56" rx="8" fill="#d3e8cd"/><rect x="150" y="150" width="66" height="58" rx="8" fill="#d3e8cd"/>
     <g stroke="#fff" stroke-width="11" fill="none"><path d="M-5 60 240 30M-5 160 240 128M-5 226 240 208M96-5 118 420M200-5 188 420M40 150 48 420"/></g></svg>
   ${pin(92, 96, 62, '#489337')}${pin(30, 176, 36, '#1da3a3')}${pin(176, 52, 36, '#1da3a3')}
   <div class="card float" style="right:-46px;top:214px">${disc('clock', 34)}<span>${line(100)}${line(60, 'opacity:.5')}</span></div>`,
  `<div class="top" style="height:182px"><h1></h1><div class="favourites">${favourite('currency-rub')}${favourite('device-mobile', 'background:#5b3fa8')}${favourite('receipt')}${favourite('hand-coins')}</div></div>
   <div class="card" style="margin-top:-24px">${row('receipt', 62, 40)}${row('wifi-high', 48, 60)}${row('currency-rub', 70, 36)}${row('car', 54, 64)}</div>
   <div class="card float" style="left:-46px;top:222px"><i class="disc" style="width:34px;height:34px;background:#fdf0e4">${icon('star', 20, '#b64a08', 'fill')}</i><span>${line(100)}${line(66, 'opacity:.5')}</span></div>`,
];

const phones = {
  ios: { corner: 44, eye: 'width:74px;height:21px;top:12px' },
  android: { corner: 28, eye: 'width:13px;height:13px;top:13px' },
};

const page = (scene: string, { corner, eye }: (typeof phones)['ios']): string => `<style>${fonts.join('')}
  * { box-sizing: border-box; margin: 0 } body { width: 360px; height: 440px; overflow: hidden; font: 16px latin, latin-ext }
  i { display: block; font-style: normal } svg { display: block }
  .phone { position: relative; width: 248px; height: 540px; margin: 20px auto 0; padding: 8px; border-radius: ${corner}px; background: #15231a; box-shadow: 0 0 0 1.5px #ffffff59, 0 18px 40px #0a231659 }
  .screen { position: relative; height: 100%; overflow: hidden; border-radius: ${corner - 8}px; background: #f7faf7 }
  .eye { position: absolute; z-index: 2; left: 50%; transform: translateX(-50%); border-radius: 12px; background: #15231a; ${eye} }
  .top { padding: 48px 14px 0; background: linear-gradient(90deg, #17563b, #357831) } h1 { width: 84px; height: 10px; border-radius: 5px; background: #ffffffd9 }
  .card { margin: 0 14px 12px; padding: 12px; border-radius: 10px; background: #fff; box-shadow: 0 0 0 .5px #143c261a, 0 6px 18px #143c2617 }
  .between, .row, .float { display: flex; gap: 10px; align-items: center; justify-content: space-between } .row + .row { margin-top: 12px } .row span, .float span { flex: 1 }
  .line { height: 7px; border-radius: 4px; background: #c4cec7 } .line + .line { margin-top: 7px } .sum { display: block; margin-top: 12px; color: #15231a; font-size: 25px; font-weight: 600 } small { font-size: .76em; font-weight: 500; opacity: .8 }
  .disc { display: grid; flex: none; place-items: center; border-radius: 50% }
  .tiles { display: grid; grid-template-columns: 1fr 1fr; gap: 12px; padding: 0 14px } .tile { display: grid; gap: 16px; margin: 0 }
  .favourites { display: flex; gap: 12px; margin-top: 16px } .favourite { display: grid; gap: 8px; justify-items: center }
  .map { position: absolute; inset: 0; width: 100% }
  .float { position: absolute; z-index: 3; width: 150px; margin: 0; box-shadow: 0 2px 6px #143c261f, 0 12px 32px #143c2647 }
</style><div class="phone"><i class="eye"></i><div class="screen">${scene.replace(/<div class="card float"[^]*$/, '')}</div>${/<div class="card float"[^]*$/.exec(scene)?.[0]}</div>`;

const running = await browser.launch({ executablePath: chromium() });
const view = await running.newPage({ viewport: { width: 360, height: 440 }, deviceScaleFactor: 2 });
for (const [name, phone] of Object.entries(phones)) {
  mkdirSync(`src/assets/imgs/slides/${name}`, { recursive: true });
  for (const [index, scene] of scenes.entries()) {
    await view.setContent(page(scene, phone));
    const path = `src/assets/imgs/slides/${name}/slide${index + 1}.png`;
    await view.screenshot({ path, omitBackground: true });
  }
}
await running.close();
