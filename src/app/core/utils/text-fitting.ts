/** Payee names at their longest: Russian and Latin words, with runs of the widest letters. */
const sample =
  'Региональный фонд капитального ремонта общего имущества в многоквартирных домах ЫЫЫЫ ЩЩЩЩ ШШШШ ' +
  'lorem ipsum dolor sit amet WWWW consectetur adipiscing elit ЩЩЩЩ sed do eiusmod tempor ЫЫЫЫ incididunt ut labore ' +
  'et dolore magna aliqua WWWW ut enim ad minim veniam ШШШШ quis nostrud exercitation ullamco laboris WWWW nisi ut ' +
  'aliquip ex ea commodo consequat ЫЫЫЫ duis aute irure dolor in reprehenderit ЩЩЩЩ in voluptate velit esse cillum ' +
  'dolore WWWW eu fugiat nulla pa';

const known = new Map<string, number>();

/** How many characters surely fit into that many lines of that width. Sizes in px. */
export function calculateTruncateLimit(width: number, fontSize: number, lineHeight: number, lines: number): number {
  const key = [width, fontSize, lineHeight, lines].join();
  const limit = known.get(key) ?? measure(width, fontSize, lineHeight, lines);
  known.set(key, limit);
  return limit;
}

function measure(width: number, fontSize: number, lineHeight: number, lines: number): number {
  const block = document.createElement('div');
  block.style.cssText = `position:absolute;visibility:hidden;width:${width}px;font-size:${fontSize}px;line-height:${lineHeight}px`;
  document.body.append(block);
  // Large text on Android makes its line higher than it was told to be.
  block.textContent = sample.slice(0, 1);
  const line = block.offsetHeight;
  let text = sample;
  do {
    text = text.slice(0, -4);
    block.textContent = text;
  } while (text && block.offsetHeight > line * lines);
  block.remove();
  return text.length;
}
