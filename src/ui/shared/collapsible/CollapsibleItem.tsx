import { memo, type ReactNode, useEffect, useState } from 'react';
import { Animated } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { timing } from '@/ui/design/controls/motion';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import {
  BodyWrapper,
  Collapsible,
  fillParentStyle,
  MetaWrapper,
  Title,
  TitleWrapper,
  Wrapper,
} from './collapsibleParts';

const ANIMATION_MS = 300;

export interface CollapsibleItemProps {
  /** Whether the item is open at first. A later change also opens or closes it. */
  open?: boolean;
  title?: string;
  titleVariant?: AnyTypographyVariant;
  /** Content before the title. */
  meta?: ReactNode;
  /** Replaces the whole header. It may contain other controls. */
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
  const getAccessibleName = useAccessibilityNames();
  const [isCollapsed, setCollapsed] = useState(!open);
  const [lastOpen, setLastOpen] = useState(open);
  if (open !== lastOpen) {
    setLastOpen(open);
    setCollapsed(!open);
  }

  const [bodyHeight, setBodyHeight] = useState(0);
  const [progress] = useState(() => new Animated.Value(0));
  // False once the section has closed. Its body is then hidden from the keyboard and from screen readers.
  const [isShown, setShown] = useState(open);
  if (!isCollapsed && !isShown) setShown(true);
  useEffect(() => {
    // Don't use the native driver, which can't animate a height.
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
            aria-label={title ?? getAccessibleName('details')}
            style={fillParentStyle}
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
