/*
 * Describes each placeholder as a list of areas with simple shapes, without rendering anything. A
 * layout is a pure function of its properties and of the screen size, which is read once when the
 * module loads. Rows of cards share `cardRow`, mostly with preset properties, and the other
 * layouts place their shapes one by one. A layout calculates the height of each area itself, so a
 * change to the position of a shape often needs a matching change to that height.
 */
import { deprecatedTheme } from '@/ui/design/legacy/deprecatedTheme';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';
import type { ColorFlags } from './colors';
import { CONTENT_WIDTH, getHeight, getWidth, getWrapperWidth } from './measures';
import { bar, card, circle, halfDisc, type Shape } from './shapes';
import { getTagPositionsAndRows } from './tagRows';

const { deviceWidth, w, IS_TABLET } = deprecatedVars;
const { xs, s, sm, m } = deprecatedTheme.dark.spacing;
/**
 * Tablets show twice as many cards per row, which matches the halved card lengths in
 * `measures.ts`.
 */
const CARDS_PER_ROW = IS_TABLET ? 4 : 2;

/** Properties for all layouts. Each layout uses only some of them. */
export interface LayoutProps extends ColorFlags {
  width?: number;
  height?: number;
  numberOfLines?: number;
  paddingTop?: number;
  cardPerRow?: number;
  textHeight?: number;
  rectHeight?: number;
  circleRadius?: number;
  tagSizes?: readonly number[];
  padding?: number;
  isFullWidth?: boolean;
  hasBorderRadius?: boolean;
  hasPadding?: boolean;
  isCenter?: boolean;
  isIndented?: boolean;
}

/** An area with placeholder shapes. Parts of the shapes outside of the area are cut off. */
export interface SkeletonArea extends ColorFlags {
  /** Selects the colour of the shapes. Texts are slightly darker than cards. */
  tone: 'content' | 'text';
  /**
   * Must reach the bottom of the lowest shape, because the area cuts off what is below it.
   */
  height: number;
  isFullWidth?: boolean;
  marginTop?: number;
  marginBottom?: number;
  shapes: Shape[];
}

/** Returns the areas of a placeholder, from top to bottom. */
export type Layout = (props: LayoutProps) => SkeletonArea[];

const each = <T>(count: number, make: (index: number) => T): T[] =>
  Array.from({ length: Math.max(0, count) }, (_, index) => make(index));

/**
 * With padding, there is a gap of `sm` before each card: two cards with a width of 164 start at 16
 * and 196 if `sm` is 16. Without padding they start at 0 and 164 and touch each other.
 */
const cardRow: Layout = ({
  cardPerRow = 1,
  width = CONTENT_WIDTH,
  height = sm,
  isFullWidth,
  hasBorderRadius = true,
  hasPadding = true,
  isDark,
  isCalculator,
}) => [
  {
    tone: 'content',
    height,
    isFullWidth,
    isDark,
    isCalculator,
    shapes: each(cardPerRow, (i) =>
      card((hasPadding ? sm * (i + 1) : 0) + width * i, 0, width, height, hasBorderRadius),
    ),
  },
];

/**
 * Adds a second area with two lines of text below each card. With a text height of 16, the lines
 * start at 8 and 28, and the second ends at 44, within the fixed height of 50. The bars use the
 * same x formula as padded cards, so they line up with them.
 */
const cardWithTextRow: Layout = (props) => {
  const { cardPerRow = 1, textHeight = 0, width = 0, isFullWidth } = props;
  const textRow = (y: number) => each(cardPerRow, (i) => bar(sm * (i + 1) + width * i, y, width, textHeight));
  return [
    ...cardRow(props),
    { tone: 'text', height: 50, isFullWidth, shapes: [...textRow(8), ...textRow(textHeight + 12)] },
  ];
};

/** Creates a row of cards with default properties, which the caller can override. */
const cardRowOf =
  (own: LayoutProps): Layout =>
  (props) =>
    cardRow({ ...own, ...props });

/**
 * Called without a theme, so these widths belong to the screen size at the start of the app and
 * stay the same afterwards.
 */
const mediumWidth = getWrapperWidth('medium');
const smallWidth = getWrapperWidth('small');

/**
 * Layouts of the placeholders, keyed by name. Lengths are those of the design. `w` scales some of them to the width of
 * the screen, and the others are fixed.
 */
export const layouts = {
  content: cardRow,

  // The gap belongs above each line, and there is none below the last one. Two lines with the
  // default sizes are at y = 4 and 24 if `xs` is 4, in an area with a height of 40.
  text: ({ numberOfLines = 1, height = 16, width = CONTENT_WIDTH, paddingTop = xs }) => [
    {
      tone: 'text',
      height: (height + paddingTop) * numberOfLines,
      shapes: each(numberOfLines, (i) => bar(sm, paddingTop * (i + 1) + height * i, width, height)),
    },
  ],

  header1: () => [
    { tone: 'text', height: 24, marginTop: 28, marginBottom: sm, shapes: [bar(sm, 0, CONTENT_WIDTH, 24)] },
  ],

  header2: ({ height = 20, width = CONTENT_WIDTH }) => [
    { tone: 'text', height, marginBottom: s, shapes: [bar(sm, 0, width, height)] },
  ],

  greeting: () => {
    // Two lines of 24 with a gap of `xs` between them are exactly as high as the square picture
    // beside them.
    const size = 48 + xs;
    const textX = size + 2 * sm;
    return [
      {
        tone: 'content',
        height: size,
        shapes: [card(sm, 0, size, size), bar(textX, 0, w(271), 24), bar(textX, 24 + xs, w(271) / 2, 24)],
      },
    ];
  },

  // The first bar is half as wide, like a title. If `xs` is 4, the other three start at 24, 44 and
  // 64, so the last one ends at 80, level with the picture.
  menuItem: () => {
    const textX = 2 * sm + 80;
    return [
      {
        tone: 'content',
        height: 80,
        marginBottom: sm,
        shapes: [
          card(sm, 0, 80, 80, false),
          bar(textX, 0, w(247) / 2, 16),
          ...each(3, (i) => bar(textX, (xs + 16) * (i + 1) + xs, w(247), 16)),
        ],
      },
    ];
  },

  featuredVideoCard: cardRowOf({ height: w(288), width: deviceWidth, hasPadding: false }),
  largeBannerCard: cardRowOf({ height: w(514) }),
  xLargeCard: cardRowOf({ height: 0.55 * CONTENT_WIDTH }),
  mediumCardRow: cardRowOf({ width: mediumWidth, height: 1.12 * mediumWidth, cardPerRow: CARDS_PER_ROW }),
  smallCardRow: cardRowOf({
    width: smallWidth,
    height: 1.36 * smallWidth,
    cardPerRow: CARDS_PER_ROW,
    isFullWidth: true,
  }),
  calculationCardRow: cardRowOf({
    width: getWidth(),
    height: getHeight(),
    cardPerRow: CARDS_PER_ROW,
    isFullWidth: true,
  }),

  // The properties of the caller come last and replace these presets, even when a property is
  // passed as undefined.
  videoCardRow: (props) =>
    cardWithTextRow({ height: 76, textHeight: 16, width: 124, cardPerRow: 3, isFullWidth: true, ...props }),

  iconCardRow: (props) => {
    // Counts only whole cards with their gaps. On a width of 375 with an `sm` of 16 that is 4, and
    // a full-width row gets a fifth card that runs over the edge of the screen.
    const fitting = Math.floor(deviceWidth / (64 + sm));
    const cardPerRow = props.isFullWidth ? fitting + 1 : fitting;
    return cardWithTextRow({ height: 64, textHeight: 16, width: 64, cardPerRow, ...props });
  },

  // The half disc fills the area from the top down to `circleRadius`, where the rectangle begins,
  // so the two join without a gap. Both heights together are the height of the area.
  chefTipCard: ({ rectHeight = w(210), circleRadius = w(58), hasPadding = true }) => {
    const margin = hasPadding ? sm : 0;
    return [
      {
        tone: 'content',
        height: rectHeight + circleRadius,
        shapes: [
          halfDisc(deviceWidth / 2, circleRadius, circleRadius),
          card(margin, circleRadius, deviceWidth - 2 * margin, rectHeight, false),
        ],
      },
    ];
  },

  cardCarousel: ({
    cardPerRow = 3,
    width = w(312),
    height = w(176),
    isFullWidth,
    hasBorderRadius = true,
    hasPadding = true,
  }) => [
    {
      tone: 'content',
      height,
      isFullWidth,
      shapes: each(cardPerRow, (i) => {
        // The second card is in the middle and the largest.
        const cardHeight = i === 1 ? height : 0.93 * height;
        // Shifts the row left by one card, so that the second card is the one in view. With a
        // width of 312 and an `sm` of 16, the first card starts at -296 and shows only its last 16
        // points, and the second starts at 32.
        const x = (hasPadding ? sm * (i + 1) : 0) + width * (i - 1);
        return card(x, (height - cardHeight) / 2, width, cardHeight, hasBorderRadius);
      }),
    },
  ],

  // The height follows from the width, about 182 for a width of 132. A `height` from the caller
  // has no effect here.
  storyCards: ({ cardPerRow = 3, width = w(132), isFullWidth, hasBorderRadius = true, hasPadding = true }) =>
    cardRow({ cardPerRow, width, height: width / 0.725, isFullWidth, hasBorderRadius, hasPadding }),

  // Positions are matched to tags by index. Without tags there is still one row, so the area keeps
  // a height of 24 + 8 = 32 by default.
  tagsRow: ({ tagSizes = [], height = 24, padding = 8 }) => {
    const { rows, xPositions, yPositions } = getTagPositionsAndRows({
      sizes: tagSizes,
      pagePadding: sm,
      height,
      padding,
      deviceWidth,
    });
    return [
      {
        tone: 'content',
        height: rows * (height + padding),
        shapes: tagSizes.map((size, i) => card(xPositions[i] ?? 0, yPositions[i] ?? 0, size, height)),
      },
    ];
  },

  // Here `height` is the radius of the disc, which is therefore 64 high by default, and each bar
  // is half as high as `height`. The area ends `s` below the second bar.
  iconRow: ({ height = 32, isCenter = false }) => {
    const width = deviceWidth / 1.5;
    const textX = isCenter ? (deviceWidth - width) / 2 : 0;
    return [
      {
        tone: 'content',
        height: 2 * sm + height + 3 * (height / 2) + 3 * s,
        shapes: [
          circle(isCenter ? deviceWidth / 2 : height, height, height),
          ...each(2, (i) => bar(textX, height + 2 * sm + (s + height / 2) * (i + 1), width, height / 2)),
        ],
      },
    ];
  },

  actionRow: ({ numberOfLines = 3, height = 16, width = 150, isCenter = false }) => [
    {
      tone: 'text',
      height: (height + m) * numberOfLines,
      shapes: each(numberOfLines, (i) => {
        const y = m * (i + 1) + height * i;
        // The action is half as wide as the text and ends at the right margin: 375 - 75 - 16 =
        // 284. In the centred variant it starts a whole `width` before the screen edge, at 225,
        // and ends at 300.
        const actionX = isCenter ? deviceWidth - width : deviceWidth - width / 2 - sm;
        return [bar(isCenter ? 0 : sm, y, width, height), bar(actionX, y, width / 2, height)];
      }).flat(),
    },
  ],

  // The default of `textHeight` refers to `circleRadius`, so it must stay behind it in the
  // parameter list. The disc ends at `sm` + 64, and the bar begins another `sm` further right.
  preferenceProfile: ({ circleRadius = 32, height = 96, textHeight = circleRadius }) => [
    {
      tone: 'content',
      height,
      shapes: [
        circle(sm + circleRadius, height / 2, circleRadius),
        bar(
          circleRadius + 4 * sm,
          (height - textHeight) / 2,
          CONTENT_WIDTH - circleRadius - 4 * sm,
          textHeight,
        ),
      ],
    },
  ],

  profilePage: ({ circleRadius = 48, textHeight = 24 }) => {
    // Leaves 2 * `sm` above the disc and the same distance between the disc and the text.
    const textY = 2 * circleRadius + 4 * sm;
    return [
      {
        tone: 'content',
        height: textY + textHeight,
        shapes: [
          circle(deviceWidth / 2, 2 * sm + circleRadius, circleRadius),
          bar(2 * sm, textY, CONTENT_WIDTH - 2 * sm, textHeight),
        ],
      },
    ];
  },

  // Stacks three areas: the author with a tag, the text, and two small buttons. All except the
  // avatar start at `textX`, so an indented reply moves as a whole by 56 points, and its bars are
  // narrower to make up for that.
  commentCard: ({ isIndented = false }) => {
    const avatarX = 2 * sm + (isIndented ? 56 : 0);
    const textX = avatarX + 42 + s;
    const tagY = 32 + xs + s;
    const nameWidth = w(isIndented ? 200 : 220);
    // The last line is shorter, like the end of a paragraph.
    const lineWidths = [...each(3, () => w(isIndented ? 225 : 270)), w(150)];
    return [
      {
        tone: 'content',
        height: tagY + 24,
        shapes: [
          circle(avatarX + 21, 21, 21),
          bar(textX, 0, nameWidth, 16),
          bar(textX, 16 + xs, w(150), 16),
          card(textX, tagY, 82, 24),
        ],
      },
      {
        tone: 'text',
        height: 5 * xs + 64,
        shapes: lineWidths.map((width, i) => bar(textX, s + (xs + 16) * i, width, 16)),
      },
      {
        tone: 'content',
        height: 16 + s,
        marginBottom: sm,
        shapes: each(2, (i) => card(textX + (50 + s) * i, s, 50, 16)),
      },
    ];
  },
} satisfies Record<string, Layout>;

/**
 * `satisfies` checks the layouts but keeps their exact keys, so this is a union of the names and
 * not just `string`.
 */
export type LayoutName = keyof typeof layouts;
