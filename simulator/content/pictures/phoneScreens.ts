import { dockedProbeLooks, hub, phone } from '../../../scripts/pictures/kit/appliances.ts';
import {
  box,
  disc,
  fill,
  line,
  type Picture,
  picture,
  place,
  type Shape,
} from '../../../scripts/pictures/kit/drawing.ts';
import { colors } from '../../../scripts/pictures/kit/palette.ts';
import { badges } from '../../../scripts/pictures/kit/signs.ts';

/* A screenshot for the help. The phone is 216 points wide, at three pixels per point. */

const screen = (...content: Shape): Picture =>
  picture(648, 1404, place(phone(content), 0, 0, { scale: 8.4 }));

/** Rows of a list, with a finger that presses one of them. */
const rows = (count: number, pressed: number): Shape =>
  Array.from({ length: count }, (_, index) => {
    const y = -48 + index * 17;
    const isPressed = index === pressed;
    return place(
      [
        fill(isPressed ? colors.lime : colors.darkGray, box(-27, 0, 53, 13, 4)),
        fill(isPressed ? colors.inside : colors.gray, disc(-20, 6.5, 3.5), box(-13, 5, 28, 3, 1.5)),
      ],
      0,
      y,
    );
  });
const finger: Shape = [fill('#FFFFFF66', disc(0, 0, 9)), fill('#FFFFFFCC', disc(0, 0, 5))];
const graph: Shape = [
  line(colors.darkGray, 1, 'M-26 -20L26 -20M-26 0L26 0M-26 20L26 20'),
  line(colors.lime, 3, 'M-26 24C-10 20 -4 -6 26 -14'),
];
const device = place(hub({ probes: dockedProbeLooks.third }), 0, -34, { scale: 0.22 });

export const phoneScreens: Record<string, Picture> = {
  'help-share-1': screen(...rows(5, 1), place(finger, 16, -24)),
  'help-share-2': screen(device, ...rows(5, 3).slice(2), place(finger, 16, 10)),
  'help-share-3': screen(place(badges.right, 0, 0, { scale: 0.5 })),
  'help-follow-1': screen(...rows(3, -1), place(finger, 0, 56)),
  'help-follow-2': screen(device, ...rows(4, 2).slice(2), place(finger, 16, -7)),
  'help-follow-3': screen(...graph),
  'help-page': picture(
    64,
    64,
    line('#000', 5, 'M-18 -24L8 -24L18 -14L18 24L-18 24Z'),
    line('#000', 5, 'M-8 -4L8 -4M-8 8L8 8'),
  ),
};
