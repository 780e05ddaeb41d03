import { memo } from 'react';
import { ScrollView, View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { openLink } from '@/platform/links/openLink';
import type { AnnouncementContent } from '@/platform/remoteConfig/types';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { PressableArea } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { RichText } from '@/ui/shared/richText/RichText';
import { ProgressSegment } from './ProgressSegment';
import { useSlideClock } from './useSlideClock';

export type AnnouncementModalProps = AnnouncementContent;

const CLOSE_SIZE = 24;

/** An announcement by the manufacturer: slides that advance automatically. */
export const AnnouncementModal = memo(function AnnouncementModal({ title, slides }: AnnouncementModalProps) {
  const styles = useStyles();
  const getAccessibleName = useAccessibilityNames();
  const hide = useDialogHide();
  const { index, fill, next, previous, pause, resume } = useSlideClock(slides.length);
  const { header1, header2, image, body, action } = slides[index] ?? {};
  const isLast = index === slides.length - 1;
  const holdProps = { onLongPress: pause, onPressOut: resume, role: 'button' } as const;

  return (
    <View style={styles.root}>
      <View style={styles.top}>
        <View style={styles.titleBar}>
          <DeprecatedIconButton
            iconName="close"
            size={CLOSE_SIZE}
            color="text"
            accessibilityLabel={getAccessibleName('close')}
            onPress={hide}
          />
          <Typography role="heading" variant="subhead1" color="text" textAlign="center" style={styles.title}>
            {title}
          </Typography>
          <View style={styles.balance} />
        </View>
        {slides.length > 1 && (
          <View
            accessible={true}
            role="progressbar"
            aria-valuemin={0}
            aria-valuemax={slides.length}
            aria-valuenow={index + 1}
            style={styles.progress}
          >
            {slides.map((_, slide) => (
              <ProgressSegment
                // biome-ignore lint/suspicious/noArrayIndexKey: a slide is identified by its position
                key={slide}
                viewed={slide < index}
                animatedSegmentWidth={slide === index ? fill : undefined}
              />
            ))}
          </View>
        )}
      </View>
      <ScrollView alwaysBounceVertical={false} style={styles.scroller} contentContainerStyle={styles.content}>
        {header1 || header2 ? (
          <View style={styles.headers}>
            {header1 ? (
              <RichText text={header1} variant="title2" mode="bold" color="text" style={styles.header1} />
            ) : null}
            {header2 ? (
              <RichText
                text={header2}
                variant="largeNumber"
                mode="regular"
                color="textAccent"
                style={styles.centred}
              />
            ) : null}
          </View>
        ) : null}
        <View style={styles.picture}>
          {image ? <StyledImage source={{ uri: image }} resizeMode="contain" style={styles.image} /> : null}
          <PressableArea
            {...holdProps}
            aria-label={getAccessibleName('previous')}
            onPress={previous}
            style={styles.leftZone}
          />
          <PressableArea
            {...holdProps}
            aria-label={isLast ? getAccessibleName('close') : getAccessibleName('next')}
            onPress={isLast ? hide : next}
            style={styles.rightZone}
          />
        </View>
        <View style={styles.body}>
          {body ? (
            <RichText text={body} variant="title3" mode="regular" color="text" style={styles.centred} />
          ) : null}
          {action && (
            <DeprecatedButton variant="text" onPress={() => openLink(action.link)}>
              {action.text}
            </DeprecatedButton>
          )}
        </View>
      </ScrollView>
    </View>
  );
});

export const useStyles = makeStyles(({ colors, dimensions, safeAreaInsets, spacing }) => {
  const zone = { position: 'absolute', top: 0, bottom: 0, width: dimensions.deviceWidth / 2 } as const;
  return {
    root: {
      flex: 1,
      paddingTop: safeAreaInsets.top,
      paddingBottom: safeAreaInsets.bottom,
      backgroundColor: colors.bgMain,
    },
    top: { paddingHorizontal: spacing.sm, paddingBottom: 10 },
    titleBar: {
      minHeight: 50,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing.s,
      marginBottom: spacing.sm,
    },
    title: { flexShrink: 1 },
    balance: { width: CLOSE_SIZE },
    progress: { flexDirection: 'row' },
    scroller: { flex: 1 },
    content: {
      flexGrow: 1,
      alignItems: 'center',
      justifyContent: 'space-between',
      paddingHorizontal: spacing.sm,
    },
    headers: { alignItems: 'center' },
    header1: { marginTop: spacing.m, textAlign: 'center', textTransform: 'uppercase' },
    centred: { textAlign: 'center' },
    /** With large texts the picture keeps this height, so that it can be seen and tapped. The slide then scrolls. */
    picture: { flexGrow: 1, width: '100%', minHeight: 200, paddingVertical: spacing.sm },
    image: { flex: 1, width: '100%' },
    leftZone: { ...zone, left: -spacing.sm },
    rightZone: { ...zone, right: -spacing.sm },
    body: { alignSelf: 'stretch', paddingBottom: 32 },
  };
});
