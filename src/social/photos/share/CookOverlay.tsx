/*
 * Lays the texts about a cook and the logo over a photo: the user's name and the logo at the top,
 * the values of the cook at the bottom. `arrangeCookInfo` decides which value becomes the heading
 * and which ones become columns, while this component translates the labels and places the texts.
 * The logo reports through `onLogo` when it is displayed, and ComposedPhoto doesn't capture the
 * picture before that.
 */
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { arrangeCookInfo, type CookInfo } from './cookInfo';

/** Limits enlarged texts, because they must fit in the shared picture. */
const textProps = { color: 'text', maxFontSizeMultiplier: 1.3 } as const;

export function CookOverlay({ info, onLogo }: { info: CookInfo; onLogo: () => void }) {
  const { t } = useTranslation('screens', { keyPrefix: 'sharePhoto' });
  const { t: tDevice } = useTranslation('common', { keyPrefix: 'deviceCategoryName' });
  const styles = useStyles();
  // An empty category counts as a missing one because of `||`, and 'ST' steps in if the category
  // has no short code. The name is shown above the heading or, if there is no heading, as the
  // label of a column.
  const appliance = tDevice(getShortCode(info.deviceCategories || SMART_THERMOMETER_CATEGORY) ?? 'ST');
  // With only a target of '130 °F', that text is the heading and there are no columns. Adding a
  // time of '45m' removes the heading and gives two columns: the appliance's name above '130 °F',
  // and the total time above '45m'.
  const { head, columns } = arrangeCookInfo(info);
  // Used in both branches below, so the logo is present with or without a user name. Without it,
  // `onLogo` would never be called and no picture would be captured.
  const logo = (
    <StyledImage
      source={imageAssets.logoFull}
      width={67}
      height={17}
      resizeMode="contain"
      color="text"
      onDisplay={onLogo}
    />
  );
  return (
    <View style={styles.overlay}>
      <View style={styles.top}>
        {info.userName ? (
          <>
            <Typography {...textProps} variant="caption">
              {`${t('cookedBy')} `}
              <Typography {...textProps} style={styles.name}>
                {info.userName}
              </Typography>
            </Typography>
            <View style={styles.with}>
              <Typography {...textProps} variant="caption">{`${t('with')} `}</Typography>
              {logo}
            </View>
          </>
        ) : (
          logo
        )}
      </View>
      <View style={styles.bottom}>
        {head && (
          <View style={styles.centred}>
            <Typography {...textProps} variant="caption" style={styles.capitals}>
              {appliance}
            </Typography>
            <Typography {...textProps} variant="h5" textAlign="center">
              {head.value}
            </Typography>
          </View>
        )}
        {columns.length > 0 && (
          <View style={styles.columns}>
            {columns.map(({ label, value }) => (
              <View key={label} style={[styles.centred, styles.column]}>
                <Typography {...textProps} variant="overline" textAlign="center" style={styles.capitals}>
                  {label === 'appliance' ? appliance : t(label)}
                </Typography>
                <Typography {...textProps} variant="caption" textAlign="center">
                  {value}
                </Typography>
              </View>
            ))}
          </View>
        )}
      </View>
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => {
  // Appends the opacity as two hexadecimal digits, so the theme colour must have the form #RRGGBB.
  // CC is 204 of 255, or 80%, and 00 is fully transparent.
  const [shade, clear] = [`${colors.bgMain}CC`, `${colors.bgMain}00`];
  return {
    overlay: {
      position: 'absolute',
      width: '100%',
      height: '100%',
      justifyContent: 'space-between',
    },
    top: {
      minHeight: 100,
      alignItems: 'flex-start',
      padding: spacing.sm,
      backgroundImage: `linear-gradient(to bottom, ${shade}, ${clear})`,
    },
    bottom: {
      minHeight: 200,
      justifyContent: 'flex-end',
      gap: spacing.s,
      padding: spacing.sm,
      backgroundImage: `linear-gradient(to top, ${shade}, ${clear})`,
    },
    with: { flexDirection: 'row', alignItems: 'center' },
    name: { fontStyle: 'italic' },
    centred: { alignItems: 'center' },
    capitals: { textTransform: 'uppercase' },
    columns: { flexDirection: 'row', gap: spacing.s },
    column: { flex: 1 },
  };
});
