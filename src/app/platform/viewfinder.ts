const style = `
  body.scanning, body.scanning app-root { background: transparent; }
  body.scanning ion-app { visibility: hidden; }
  #qr-code { position: fixed; inset: 0; z-index: 100000; display: grid; place-content: center; justify-items: center;
    gap: var(--app-space-6); padding: var(--app-space-4); overflow: hidden; color: #fff; text-align: center;
    font: var(--app-type-body); }
  #qr-code div { width: min(66vw, 300px); aspect-ratio: 1; border: 3px solid #fff; border-radius: var(--app-radius-l);
    box-shadow: 0 0 0 100vmax rgba(8, 22, 14, 0.72); }
  #qr-code p { position: relative; max-width: 300px; margin: 0; }
  #closeQr { position: relative; min-height: var(--app-target); padding: 0 var(--app-space-6); border: 1px solid #fff;
    border-radius: var(--app-radius-pill); background: none; color: inherit; font: var(--app-type-title); }
`;

/** Lies over the camera's picture while a code is looked for. */
export function viewfinder(close: () => void): HTMLElement {
  const overlay = document.createElement('section');
  overlay.id = 'qr-code';
  overlay.innerHTML = `<style>${style}</style><div></div>
    <p>Чтобы сканировать QR-код, поместите его в прямоугольник видоискателя.</p>
    <button type="button" id="closeQr">Закрыть</button>`;
  overlay.querySelector('button')!.addEventListener('click', close);
  return overlay;
}
