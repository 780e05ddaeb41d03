/*
 * Arranges a blog card as a picture beside a column with subtitle, title, body and an optional
 * footer. The parts from blogCardParts hold the measures, and size goes to both Wrapper and
 * ImageWrapper, so that the picture's width suits the frame.
 */
import { memo } from 'react';
import { BoxCaption } from '@/ui/design/controls/PressableBox';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { Typography } from '@/ui/design/theme/Typography';
import {
  ContentWrapper,
  FooterWrapper,
  ImageWrapper,
  StyledImage,
  StyledSubtitle,
  StyledTitle,
  Wrapper,
} from './blogCardParts';
import type { CardProps } from './CardProps';

/** A content card with its picture on the left. */
export const BlogCard = memo(function BlogCard({
  size = 'small',
  image,
  title,
  subtitle,
  body,
  footer,
  activeOpacity,
  onPress,
}: CardProps) {
  const lines = useLineLimit();
  // The frame and the caption get this same object, so they agree on the press handler and on
  // whether a footer may hold controls of its own.
  const box = { onPress, hasControls: Boolean(footer) };
  return (
    <Wrapper {...box} size={size} activeOpacity={activeOpacity}>
      <ImageWrapper size={size}>
        <StyledImage source={image} />
      </ImageWrapper>
      <ContentWrapper>
        <BoxCaption box={box}>
          <StyledSubtitle numberOfLines={lines(1)}>{subtitle}</StyledSubtitle>
          <StyledTitle numberOfLines={lines(1)}>{title}</StyledTitle>
          <Typography variant="caption" color="text" numberOfLines={lines(3)}>
            {body}
          </Typography>
        </BoxCaption>
        {footer ? <FooterWrapper>{footer}</FooterWrapper> : null}
      </ContentWrapper>
    </Wrapper>
  );
});
