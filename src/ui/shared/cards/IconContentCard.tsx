/*
 * Puts an icon in front of a content that fills the rest of the row. A string gets the footnote
 * style and `textColor`; another node is rendered as it is, so `textColor` doesn't affect it.
 */
import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface IconContentCardProps {
  icon: IconName;
  /**
   * Convert a number to a string first: only strings are wrapped in `Typography`, and React Native
   * allows no bare text in a `View`.
   */
  content: ReactNode;
  /** Colour of the content, if it is a text. */
  textColor?: ColorName;
}

export const IconContentCard = memo(function IconContentCard({
  icon,
  content,
  textColor = 'textSecondary',
}: IconContentCardProps) {
  return (
    <View style={{ flexDirection: 'row' }}>
      <Icon name={icon} size={19.6} color="textSecondary" />
      <View style={[commonStyles.flex1, { marginHorizontal: 10 }]}>
        {typeof content === 'string' ? (
          <Typography variant="footnote" color={textColor}>
            {content}
          </Typography>
        ) : (
          content
        )}
      </View>
    </View>
  );
});
