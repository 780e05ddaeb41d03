import type { ComponentProps, ReactNode } from 'react';
import { type LayoutChangeEvent, ScrollView, View, type ViewProps } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { DeprecatedButton, type DeprecatedButtonProps } from '@/ui/design/legacy/DeprecatedButton';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';
import { Tips } from '@/ui/shared/cards/Tips';
import { Header, type HeaderProps } from '@/ui/shared/screen/Header';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';

// This file contains the parts of a recipe's page, from top to bottom.

const { IS_SMALL_MOBILE } = deprecatedVars;

interface PartProps {
  children?: ReactNode;
}

interface PressProps {
  onPress?: () => void;
}

interface MeasuredProps extends PartProps {
  onLayout?: (event: LayoutChangeEvent) => void;
}

export const MainWrapper = (props: ViewProps) => <View {...props} style={useStyles().main} />;

export const ScrollViewWrapper = (props: ComponentProps<typeof ScrollView>) => (
  <ScrollView {...props} style={useStyles().scroll} contentContainerStyle={useStyles().scrolled} />
);

export const ExtendedNavBarWrapper = ({ topPosition, children }: PartProps & { topPosition: number }) => (
  <View style={[useStyles().extendedBar, { top: topPosition }]}>{children}</View>
);

export const NavButton = (props: DeprecatedButtonProps) => <DeprecatedButton {...props} size="medium" />;

export const CTAWrapper = (props: MeasuredProps) => <View {...props} style={useStyles().cta} />;

export const GCButton = (props: DeprecatedButtonProps) => (
  <DeprecatedButton {...props} size="large" variant="contained" icon="guidedCooking" />
);

export const BackButton = ({ onPress }: PressProps) => (
  <DeprecatedIconButton iconName="backward" color="text" accessibilityLabel="Back" onPress={onPress} />
);

export const BasketButton = ({ count, onPress }: PressProps & { count: number }) => (
  <DeprecatedIconButton
    iconName="basket"
    color="text"
    iconCount={count}
    hasHitSlop={false}
    accessibilityLabel={count ? `Basket, ${count}` : 'Basket'}
    onPress={onPress}
  />
);

export const MoreButton = ({ onPress }: PressProps) => (
  <DeprecatedIconButton
    iconName="more"
    color="text"
    hasHitSlop={false}
    accessibilityLabel="More"
    onPress={onPress}
  />
);

export const NavRecipeName = ({ children }: PartProps) => (
  <Typography
    variant="subhead1"
    color="text"
    textAlign="center"
    numberOfLines={useLineLimit()(1)}
    style={useStyles().barName}
  >
    {children}
  </Typography>
);

export const SpreadRowWrapper = (props: MeasuredProps) => <View {...props} style={useStyles().spreadRow} />;

export const StarRatingWrapper = (props: PartProps & PressProps & { 'aria-label': string }) => (
  <PressableOpacity {...props} style={useStyles().row} />
);

export const NumStarRatingsLabel = ({ children }: PartProps) => (
  <Typography variant="caption" color="text">
    {children}
  </Typography>
);

/** Buttons side by side in the navigation bar, with space for the basket's count. */
export const BarButtons = ({ children }: PartProps) => <View style={useStyles().barButtons}>{children}</View>;

export const Appliance = ({ children }: PartProps) => (
  <Typography variant="overline" color="text" textAlign="center">
    {children}
  </Typography>
);

export const RecipeName = ({ children }: PartProps) => (
  <Typography
    role="heading"
    aria-level={1}
    variant="h2"
    color="text"
    textAlign="center"
    numberOfLines={useLineLimit()(4)}
  >
    {children}
  </Typography>
);

export const RecipeProfileWrapper = ({ children }: PartProps) => (
  <View style={useStyles().profile}>{children}</View>
);

export const Doneness = () => (
  <Typography variant="caption" color="textDestructiveSecondary" textAlign="center">
    *This recipe lets you pick your favorite doneness.
  </Typography>
);

export const DeliveryTips = ({ onPress }: PressProps) => (
  <Tips
    icon="truck"
    iconColor="text"
    color="primary"
    backgroundColor="bgContent"
    activeOpacity={0.8}
    content="Missing ingredients for this recipe? Add them to your basket to get them delivered."
    onPress={onPress}
  />
);

export const InfoColumns = ({ children }: PartProps) => (
  <View style={useInfoStyles({ isEnlarged: useHasLargeTexts() }).infoColumns}>{children}</View>
);

export const InfoColumn = ({ children }: PartProps) => (
  <View style={useInfoStyles({ isEnlarged: useHasLargeTexts() }).infoColumn}>{children}</View>
);

export const InfoName = ({ children }: PartProps) => (
  <Typography variant="overline" color="text" textAlign="center" style={useStyles().upperCase}>
    {children}
  </Typography>
);

export const InfoValue = ({ children }: PartProps) => (
  <Typography variant="caption" color="lowEmphasis" textAlign="center" style={useStyles().capitalized}>
    {children}
  </Typography>
);

export const RowTagWrapper = ({ children }: PartProps) => <View style={useStyles().tags}>{children}</View>;

export const StyledTag = ({ children }: { children?: string }) => (
  <DeprecatedTag color="bgContent">{children}</DeprecatedTag>
);

export const DescriptionWrapper = ({ children }: PartProps) => (
  <View style={useStyles().description}>{children}</View>
);

export const Description = ({ isReadMore, ...rest }: TypographyProps & { isReadMore: boolean }) => {
  const lines = useLineLimit();
  return (
    <Typography {...rest} variant="body2" color="text" numberOfLines={isReadMore ? undefined : lines(2)} />
  );
};

export const TextButton = ({ onPress }: PressProps) => (
  <PressableOpacity onPress={onPress} style={useStyles().textButton}>
    <Typography variant="body1" color="primary">
      Read More
    </Typography>
  </PressableOpacity>
);

export const StyledHeader = (props: HeaderProps) => <Header {...props} type="secondary" backColor="bgMain" />;

export const CommentsWrapper = ({ children }: PartProps) => (
  <View style={useStyles().comments}>{children}</View>
);

export const SectionHeaderWrapper = ({ children }: PartProps) => (
  <View style={useStyles().sectionHeader}>{children}</View>
);

export const InstructionTitle = ({ children }: PartProps) => (
  <Typography role="heading" aria-level={3} variant="subhead1" color="text">
    {children}
  </Typography>
);

export const ButtonWrapper = (props: ComponentProps<typeof View>) => (
  <View {...props} collapsable={false} style={useStyles().button} />
);

export const BasketCTAButton = (props: DeprecatedButtonProps) => (
  <DeprecatedButton {...props} size="large" variant="outlined" />
);

export const ProbeMeasurementsWrapper = ({ children }: PartProps) => (
  <View style={useStyles().probeMeasurements}>{children}</View>
);

export const SnackBarWrapper = ({ children }: PartProps) => (
  <View style={useStyles().snackBar}>{children}</View>
);

export const SnackBar = ({ onPress }: PressProps) => (
  <Tips
    icon="smart"
    color="primary"
    backgroundColor="bgContent"
    content={'Tap here or scroll down to "Instructions" to pick up where you left off.'}
    onPress={onPress}
  />
);

const useStyles = makeStyles(({ colors, spacing, safeAreaInsets }) => {
  const inset = IS_SMALL_MOBILE ? spacing.m : spacing.sm;
  const row = { flexDirection: 'row', alignItems: 'center' } as const;
  return {
    main: { flex: 1, backgroundColor: colors.bgMain },
    scroll: { flex: 1 },
    scrolled: { paddingBottom: 60 + safeAreaInsets.bottom },
    extendedBar: {
      ...row,
      position: 'absolute',
      zIndex: 100,
      width: '100%',
      justifyContent: 'space-evenly',
      paddingVertical: spacing.s,
      backgroundColor: colors.bgMain,
    },
    cta: { paddingHorizontal: inset, paddingBottom: spacing.m },
    barName: { width: '100%', paddingHorizontal: spacing.s },
    spreadRow: {
      ...row,
      justifyContent: 'space-between',
      minHeight: 48,
      paddingHorizontal: inset,
    },
    row: { ...row, gap: spacing.s },
    barButtons: { ...row, gap: spacing.sm },
    profile: { flexDirection: 'row', justifyContent: 'center' },
    upperCase: { textTransform: 'uppercase' },
    capitalized: { textTransform: 'capitalize' },
    tags: { ...row, flexWrap: 'wrap', gap: spacing.s },
    description: { gap: spacing.xs },
    textButton: { alignSelf: 'flex-start', minHeight: 32, justifyContent: 'center' },
    comments: { padding: spacing.sm },
    sectionHeader: { paddingHorizontal: inset, paddingTop: spacing.sm, paddingBottom: spacing.s },
    button: { paddingHorizontal: inset, paddingTop: spacing.m },
    probeMeasurements: { paddingTop: spacing.m, paddingHorizontal: inset },
    snackBar: {
      position: 'absolute',
      bottom: 0,
      width: '100%',
      paddingHorizontal: inset,
      paddingBottom: spacing.sm + safeAreaInsets.bottom,
    },
  };
});

const useInfoStyles = makeStyles(({ colors, spacing }, { isEnlarged }: { isEnlarged: boolean }) => ({
  infoColumns: {
    flexDirection: 'row',
    flexWrap: isEnlarged ? 'wrap' : 'nowrap',
    justifyContent: 'space-between',
    gap: spacing.xs,
  },
  infoColumn: {
    flexGrow: 1,
    flexBasis: isEnlarged ? '48%' : 0,
    alignItems: 'center',
    gap: spacing.xs,
    paddingVertical: spacing.s,
    paddingHorizontal: spacing.xs,
    borderRadius: 6,
    backgroundColor: colors.bgContent,
  },
}));
