import { disc, fill, picture, place, type Shape } from '../../../scripts/pictures/kit/drawing.ts';
import { cloud, sparkle, sun } from '../../../scripts/pictures/kit/signs.ts';
import { moon } from '../../../scripts/pictures/kit/things.ts';

const skies = { light: ['#CFE6EE', '#F9DFC0', '#DCD8EE'], dark: ['#2E5566', '#6B4A33', '#34345A'] };

/** A round picture of the sky at a time of day. */
const sky = (color: string, ...seen: Shape) => picture(160, 160, fill(color, disc(0, 0, 80)), ...seen);

const skiesOf = ([day = '', dusk = '', night = '']: string[]) => ({
  morning: sky(day, place(sun, -8, -4, { scale: 0.7 }), place(cloud(), 14, 34, { scale: 0.6 })),
  day: sky(day, place(sun, 0, 0, { scale: 0.85 })),
  evening: sky(dusk, place(sun, 0, 18, { scale: 0.75 }), place(cloud(), 0, 44, { scale: 0.8 })),
  night: sky(
    night,
    place(moon(), -4, 0),
    place(sparkle(), 36, -26),
    place(sparkle(), 26, 22, { scale: 0.6 }),
  ),
});

/** The pictures of the greetings, with names like "greeting-morning-dark". */
export const greetingPictures = Object.fromEntries(
  Object.entries(skies).flatMap(([theme, colors]) =>
    Object.entries(skiesOf(colors)).map(([name, drawn]) => [`greeting-${name}-${theme}`, drawn]),
  ),
);
