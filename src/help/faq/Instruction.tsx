import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import type { FaqInstruction, FaqInstructionStep } from '@/state/help/types';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Header } from '@/ui/shared/screen/Header';
import { HorizontalSteps } from './HorizontalSteps';

interface Props {
  instruction: FaqInstruction;
  index: number;
  /** Whether there are several solutions, so that each one shows its number. */
  hasSections: boolean;
}

/** Shows one solution for a question, with its steps. */
export const Instruction = memo(function Instruction({ instruction, index, hasSections }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'troubleshooting' });
  const styles = useStyles();
  const { horizontal, steps = [], description } = instruction;
  return (
    <View>
      {hasSections && (
        <Header title={`${t('solution').toUpperCase()} ${index + 1}`} type="secondary" backColor="bgMain" />
      )}
      {horizontal ? <HorizontalSteps steps={steps} /> : <VerticalSteps steps={steps} />}
      {description ? (
        <Typography variant="body2" color="text" style={styles.text}>
          {description}
        </Typography>
      ) : null}
    </View>
  );
});

function VerticalSteps({ steps }: { steps: readonly FaqInstructionStep[] }) {
  const styles = useStyles();
  return steps.map(({ step_id, description, asset }) => (
    <View key={step_id}>
      <Typography variant="body2" color="text" style={styles.text}>
        {description}
      </Typography>
      {asset?.url ? (
        <StyledImage source={{ uri: asset.url }} resizeMode="contain" style={styles.picture} />
      ) : null}
    </View>
  ));
}

const useStyles = makeStyles(({ spacing, dimensions: { scaledWidth } }) => ({
  text: { paddingHorizontal: spacing.sm, paddingVertical: spacing.s },
  picture: { alignSelf: 'center', width: scaledWidth(240), height: scaledWidth(120) },
}));
