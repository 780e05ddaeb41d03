import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { getImageSize } from '@/cloud/graphql/media/imageSize';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import type { FaqInstructionStep } from '@/state/help/types';
import { Spinner } from '@/ui/design/controls/Spinner';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { SwipePages } from '@/ui/shared/lists/SwipePages';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';

interface Size {
  width: number;
  height: number;
}

/**
 * Number of pixels that a picture has for each point of the screen. The pictures are made for the highest pixel density
 * of phones.
 */
const PIXELS_PER_POINT = 3;
const TABLET_SCALE = 0.75;

/** Returns the size at which all pictures of an instruction are shown. It depends on the first picture only. */
function usePictureSize(uri: string | undefined): Size | undefined {
  const { dimensions, deviceInfo } = useTheme();
  const [natural, setNatural] = useState<Size & { uri?: string }>();
  useEffect(() => {
    let isCurrent = true;
    getImageSize({ uri }).then((size) => {
      if (isCurrent) setNatural({ ...size, uri });
    });
    return () => {
      isCurrent = false;
    };
  }, [uri]);
  if (!natural || natural.uri !== uri) return undefined;
  const toPoints = (pixels: number) =>
    dimensions.scaledWidth(pixels / PIXELS_PER_POINT) * (deviceInfo.isTablet ? TABLET_SCALE : 1);
  return { width: toPoints(natural.width), height: toPoints(natural.height) };
}

/** Shows steps with one picture each, one step at a time. */
export function HorizontalSteps({ steps }: { steps: readonly FaqInstructionStep[] }) {
  const [current, setCurrent] = useState(0);
  const index = Math.min(current, steps.length - 1);
  const size = usePictureSize(steps[0]?.asset?.url);
  const styles = useStyles(size ?? { width: 0, height: 0 });
  const { colors } = useTheme();
  const lines = useLineLimit();
  const getAccessibleName = useAccessibilityNames();
  const step = steps[index];
  if (!step) return null;
  const number = `${getAccessibleName('step').toUpperCase()} ${index + 1}`;
  return (
    <View>
      <SpokenStatus text={`${number} ${step.title}`} style={styles.title}>
        <Typography variant="overline" color="primary">
          {number}
        </Typography>
        <Typography color="text" textAlign="center" numberOfLines={lines(2)}>
          {step.title}
        </Typography>
      </SpokenStatus>
      {size ? (
        <View>
          <SwipePages
            pageKeys={steps.map(({ step_id }) => step_id)}
            index={index}
            onIndexChange={setCurrent}
            renderPage={(page) => (
              <StyledImage
                source={{ uri: steps[page]?.asset?.url }}
                resizeMode="contain"
                style={styles.picture}
              />
            )}
            style={styles.pages}
          />
          {index > 0 && (
            <DeprecatedIconButton
              iconName="backward"
              accessibilityLabel={getAccessibleName('previous')}
              color="primary"
              activeOpacity={1}
              onPress={() => setCurrent(index - 1)}
              style={[styles.arrow, styles.left]}
            />
          )}
          {index < steps.length - 1 && (
            <DeprecatedIconButton
              iconName="forward"
              accessibilityLabel={getAccessibleName('next')}
              color="primary"
              activeOpacity={1}
              onPress={() => setCurrent(index + 1)}
              style={[styles.arrow, styles.right]}
            />
          )}
        </View>
      ) : (
        <View style={styles.measuring}>
          <Spinner color={colors.primary} />
        </View>
      )}
    </View>
  );
}

const ARROW_SIZE = 24;
/** Distance from the picture to the outer edge of an arrow. */
const ARROW_GAP = 40;

const useStyles = makeStyles(({ spacing, dimensions, deviceInfo }, { width, height }: Size) => {
  const side = Math.max(0, (dimensions.deviceWidth - width) / 2 - ARROW_GAP);
  return {
    title: {
      alignItems: 'center',
      minHeight: 56,
      gap: spacing.xs,
      paddingHorizontal: spacing.sm,
      paddingVertical: spacing.s,
    },
    measuring: { height: deviceInfo.isTablet ? 468 : 680, justifyContent: 'center' },
    pages: { height, flexGrow: 0 },
    picture: { width, height, alignSelf: 'center' },
    arrow: { position: 'absolute', top: Math.max(0, (height - ARROW_SIZE) / 2) },
    left: { left: side },
    right: { right: side },
  };
});
