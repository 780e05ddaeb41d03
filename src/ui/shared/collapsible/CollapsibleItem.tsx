import { memo, type ReactNode, useEffect, useState } from 'react';
import { Animated } from 'react-native';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { timing } from '@/ui/design/controls/motion';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import {
  BodyWrapper,
  behind,
  Collapsible,
  MetaWrapper,
  Title,
  TitleWrapper,
  Wrapper,
} from './collapsibleParts';

const ANIMATION_MS = 300;

export interface CollapsibleItemProps {
  /** A later change moves the item, too. */
  open?: boolean;
  title?: string;
  titleVariant?: AnyTypographyVariant;
  /** Stands before the title. */
  meta?: ReactNode;
  /** Takes the place of the whole header. It may hold other controls. */
  section?: ReactNode;
  children?: ReactNode;
  /** Called on each press of the header, with true when it opens the item. */
  onCollapsedChange?: (isOpen: boolean) => void;
}

/** A section whose body opens and closes under its header. */
export const CollapsibleItem = memo(function CollapsibleItem({
  open = false,
  title,
  titleVariant = 'body2',
  meta,
  section,
  children,
  onCollapsedChange,
}: CollapsibleItemProps) {
  const speak = useSpokenNames();
  const [isCollapsed, setCollapsed] = useState(!open);
  const [lastOpen, setLastOpen] = useState(open);
  if (open !== lastOpen) {
    setLastOpen(open);
    setCollapsed(!open);
  }

  const [bodyHeight, setBodyHeight] = useState(0);
  const [progress] = useState(() => new Animated.Value(0));
  // Nobody tabs into a closed body, or hears it read.
  const [isShown, setShown] = useState(open);
  if (!isCollapsed && !isShown) setShown(true);
  useEffect(() => {
    // A height can't be animated outside the main thread.
    const animation = timing(progress, {
      toValue: isCollapsed ? 0 : 1,
      duration: ANIMATION_MS,
      useNativeDriver: false,
    });
    animation.start(({ finished }) => {
      if (finished && isCollapsed) setShown(false);
    });
    return () => animation.stop();
  }, [progress, isCollapsed]);

  const toggle = () => {
    setCollapsed(!isCollapsed);
    onCollapsedChange?.(isCollapsed);
  };

  return (
    <Wrapper>
      {section ? (
        <PressableBox hasControls={true} onPress={toggle} activeOpacity={1}>
          <PressableOpacity
            onPress={toggle}
            activeOpacity={1}
            aria-expanded={!isCollapsed}
            aria-label={title ?? speak('details')}
            style={behind}
          />
          {section}
        </PressableBox>
      ) : (
        <TitleWrapper onPress={toggle} aria-expanded={!isCollapsed}>
          {meta ? <MetaWrapper>{meta}</MetaWrapper> : null}
          <Title variant={titleVariant}>{title}</Title>
          <DeprecatedIcon name={isCollapsed ? 'chevronUp' : 'chevronDown'} color="text" size={24} />
        </TitleWrapper>
      )}
      <Collapsible
        style={{ height: progress.interpolate({ inputRange: [0, 1], outputRange: [0, bodyHeight] }) }}
      >
        <BodyWrapper isShown={isShown} onHeight={setBodyHeight}>
          {children}
        </BodyWrapper>
      </Collapsible>
    </Wrapper>
  );
});
