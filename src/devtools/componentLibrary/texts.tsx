import { View } from 'react-native';
import { deprecatedTypographyVariantMap } from '@/ui/design/theme/fontStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { type ColorName, colors } from '@/ui/design/tokens/colors';
import type { DeprecatedTypographyVariant } from '@/ui/design/tokens/names';
import { type TypographyVariant, typography } from '@/ui/design/tokens/typography';
import type { LibraryEntry } from './componentsArray';

const variants = Object.keys(typography) as TypographyVariant[];
const olderVariants = Object.keys(deprecatedTypographyVariantMap) as DeprecatedTypographyVariant[];

function Swatch({ name }: { name: ColorName }) {
  const theme = useTheme();
  return (
    <View
      style={{
        width: '100%',
        height: 48,
        borderRadius: theme.spacing.s,
        borderWidth: 1,
        borderColor: theme.colors.borderPrimary,
        backgroundColor: theme.colors[name],
      }}
    />
  );
}

export const texts: readonly LibraryEntry[] = [
  ...variants.map(
    (variant): LibraryEntry => [
      variant,
      <View key={variant}>
        {(['regular', 'medium', 'bold'] as const).map((mode) => (
          <Typography key={mode} variant={variant} mode={mode}>
            {variant.endsWith('Number') ? '165°' : `Roast ${mode}`}
          </Typography>
        ))}
      </View>,
    ],
  ),
  [
    'Older text styles',
    <View key="older">
      {olderVariants.map((variant) => (
        <Typography key={variant} variant={variant}>
          {variant}
        </Typography>
      ))}
    </View>,
  ],
];

export const colorSwatches: readonly LibraryEntry[] = (Object.keys(colors.dark) as ColorName[]).map(
  (name) => [name, <Swatch key={name} name={name} />],
);
