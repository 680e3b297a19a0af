import { file, Refusal, type Answerer, type Area } from '../core/area.ts';

type Colours = readonly [from: string, to: string, light: string];

const green: Colours = ['#17563b', '#489337', '#b9dcae'];
const blue: Colours = ['#1d4a7a', '#3789c4', '#a9d0ec'];
const violet: Colours = ['#4f3f73', '#8670a9', '#d0c3e6'];
const teal: Colours = ['#12504a', '#1d8c74', '#9fdccb'];

const drawing = (width: number, height: number, [from, to]: Colours, shapes: string): string => `
  <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">
    <linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
    <rect width="${width}" height="${height}" fill="url(#g)"/>${shapes}
  </svg>`;

/** Hills below, coins at the right: the left side stays free for the words. */
const offer = (colours: Colours): string =>
  drawing(
    480,
    300,
    colours,
    `<path d="M200 300c40-90 110-120 170-80s80 10 110-20v100Z" fill="${colours[2]}" opacity=".35"/>
     <circle cx="392" cy="112" r="46" fill="#f6c552"/><circle cx="392" cy="112" r="35" fill="none" stroke="#d99a2b" stroke-width="3"/>
     <circle cx="330" cy="176" r="28" fill="#f6c552"/><circle cx="330" cy="176" r="20" fill="none" stroke="#d99a2b" stroke-width="3"/>`,
  );

const card = (colours: Colours): string =>
  drawing(
    326,
    204,
    colours,
    `<path d="M70 204c50-70 90-70 130-40s80 0 126-44v84Z" fill="${colours[2]}" opacity=".4"/>
     <rect x="24" y="78" width="38" height="30" rx="5" fill="#e8d08c"/>
     <path d="M24 93h38M37 78v30M49 78v30" stroke="#a98c3c" fill="none"/>
     <path d="M74 86a10 10 0 0 1 0 14M81 82a16 16 0 0 1 0 22" stroke="#fff" stroke-width="2.5" fill="none" stroke-linecap="round"/>
     <circle cx="262" cy="58" r="30" fill="#fff" opacity=".2"/>`,
  );

const icon = (path: string): string => `
  <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 44 44" width="44" height="44">
    <circle cx="22" cy="22" r="22" fill="#e8f3e5"/>
    <path d="${path}" fill="none" stroke="#3a772c" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"/>
  </svg>`;

const pictures: Record<string, string | undefined> = {
  'offer-green.svg': offer(green),
  'offer-blue.svg': offer(blue),
  'offer-winter.svg': offer(teal),
  'offer-violet.svg': offer(violet),
  'card-green.svg': card(green),
  'card-blue.svg': card(blue),
  'card-violet.svg': card(violet),
  'card-teal.svg': card(teal),
  'icon-coin.svg': icon('M22 12a10 10 0 1 0 .01 0M19 27V17h4a3 3 0 0 1 0 6h-6'),
  'icon-card.svg': icon('M12 15h20v14H12ZM12 20h20M16 25h4'),
  'icon-arrow.svg': icon('M12 22h20M25 15l7 7-7 7'),
};

/** The drawings of what can be opened: cards, offers, the marks beside their advantages. */
export const offerPictures: Area = (bank) => {
  const answer: Answerer = ({ params }) => {
    const picture = pictures[params['name']];
    if (!picture) throw new Refusal('Нет такой картинки', { status: 404 });
    return file(picture, 'image/svg+xml');
  };
  bank.get('public/pictures/:name', answer);
  // The forms of applications name theirs by this address.
  bank.get('rest/public/pictures/:name', answer);
};
