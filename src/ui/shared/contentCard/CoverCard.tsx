import { memo } from 'react';
import { BoxCaption } from '@/ui/design/controls/PressableBox';
import { useLines } from '@/ui/design/controls/useLines';
import type { CardProps } from './CardProps';
import {
  CoverImageWrapper,
  StyledChildrenWrapper,
  StyledCoveredHeader,
  StyledCoverImage,
  StyledCoverSubtitle,
  StyledCoverTitle,
  StyledCoverWrapper,
  StyledFooter,
  StyledGradient,
  StyledOverlayWrapper,
  TitleWrapper,
} from './cardParts';
import { getCoverWidth } from './coverSizes';

/** A content card that its picture fills. */
export const CoverCard = memo(function CoverCard({
  size = 'xLarge',
  image,
  title,
  capitalizeTitle = true,
  subtitle,
  header,
  footer,
  children,
  pictureRatio,
  overlay,
  activeOpacity,
  onPress,
}: CardProps) {
  const lines = useLines();
  const hasChildren = Boolean(children);
  const box = { onPress, hasControls: Boolean(header || footer || overlay || children) };
  return (
    <StyledCoverWrapper {...box} size={size} activeOpacity={activeOpacity}>
      <CoverImageWrapper
        hasBottomRadius={!hasChildren}
        minHeight={pictureRatio && getCoverWidth({ size }) / pictureRatio}
      >
        <StyledCoverImage source={image} />
        <StyledGradient width={getCoverWidth({ size })} hasChildren={hasChildren}>
          {Boolean(title || subtitle) && (
            <TitleWrapper>
              <BoxCaption box={box}>
                <StyledCoverSubtitle numberOfLines={lines(1)}>{subtitle}</StyledCoverSubtitle>
                <StyledCoverTitle
                  numberOfLines={lines(hasChildren ? 1 : 2)}
                  capitalizeTitle={capitalizeTitle}
                >
                  {title}
                </StyledCoverTitle>
              </BoxCaption>
            </TitleWrapper>
          )}
        </StyledGradient>
        {footer && !hasChildren ? <StyledFooter variant="cover">{footer}</StyledFooter> : null}
      </CoverImageWrapper>
      {hasChildren && <StyledChildrenWrapper>{children}</StyledChildrenWrapper>}
      {overlay ? <StyledOverlayWrapper>{overlay}</StyledOverlayWrapper> : null}
      {header ? <StyledCoveredHeader>{header}</StyledCoveredHeader> : null}
    </StyledCoverWrapper>
  );
});
