import { memo, type ReactNode } from 'react';
import { getAsteriskStringArray } from '@/base/text';
import { BoxCaption } from '@/ui/design/controls/PressableBox';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import {
  Caption,
  ContentWrapper,
  Description,
  DescriptionText,
  MetaWrapper,
  StyledArrowWrapper,
  StyledList,
  Title,
} from './listCardParts';

interface DeprecatedListCardProps {
  title?: string;
  titleTestID?: string;
  /** Text of the card. Parts between asterisks are emphasised. */
  description?: string;
  caption?: string;
  children?: ReactNode;
  /** Content before the texts. */
  meta?: ReactNode;
  hasArrow?: boolean;
  onPress?: () => void;
  disabled?: boolean;
  /** Background colour. */
  color?: ColorName;
  /** Whether the card has padding at the top as well as at the bottom. */
  isCenter?: boolean;
  rounded?: boolean;
}

function getDescriptionLines({ title, caption, children }: DeprecatedListCardProps): number {
  if (children) return 1;
  return 5 - Number(Boolean(title)) - Number(Boolean(caption));
}

/** Older list row that is used as a card. */
export const DeprecatedListCard = memo(function DeprecatedListCard(props: DeprecatedListCardProps) {
  const { title, description, caption, children, meta, hasArrow = false, onPress, disabled = false } = props;
  const { titleTestID, color, isCenter = false, rounded = false } = props;
  const lines = useLineLimit();
  const box = { onPress, disabled, hasControls: Boolean(children || meta) };
  return (
    <StyledList {...box} color={color} isCenter={isCenter} rounded={rounded}>
      {meta ? <MetaWrapper>{meta}</MetaWrapper> : null}
      <ContentWrapper>
        <BoxCaption box={box}>
          {title ? (
            <Title numberOfLines={lines(1)} testID={titleTestID}>
              {title}
            </Title>
          ) : null}
          {description ? (
            <Description>
              <Typography variant="caption" numberOfLines={lines(getDescriptionLines(props))}>
                {getAsteriskStringArray(description).map((piece, index) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: a piece is identified by its position in the text
                  <DescriptionText key={index} index={index}>
                    {piece}
                  </DescriptionText>
                ))}
              </Typography>
            </Description>
          ) : null}
          {caption ? <Caption numberOfLines={lines(1)}>{caption}</Caption> : null}
        </BoxCaption>
        {children}
      </ContentWrapper>
      {hasArrow && (
        <StyledArrowWrapper>
          <DeprecatedIcon name="right" color="text" size={24} />
        </StyledArrowWrapper>
      )}
    </StyledList>
  );
});
