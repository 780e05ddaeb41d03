import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { usePressWithChoice } from '@/ui/shared/usePressWithChoice';
import { PresetsDeviceEnum } from '../presetsDevice';

/** What each picker of one level of a preset tree gets. */
export interface PresetPickerProps {
  /** The level's nodes, in their order along the scale. */
  presetOptions: readonly CalculatorAppTree[];
  /** Told the path of the chosen one. */
  onSelectPreset: (path: string) => void;
}

interface Props {
  children: ReactNode;
  /** Stands above the buttons. */
  footer?: ReactNode;
  /** Stands before the button that goes on, and is so many times as wide. */
  button?: Pick<ButtonProps, 'children' | 'variant'> & { share: number; onPress: () => void };
  onNext: () => void;
  /** Which food is asked about, where the same picker asks about one of several after the other. */
  food?: string;
}

/** A picker with the button that goes on with what is chosen. */
export function PickerFrame({ children, footer, button, onNext, food }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const isRow = useTextGrowth() <= LARGE_TEXT;
  const next = usePressWithChoice(onNext);
  const pressOther = usePressWithChoice(() => button?.onPress());
  const styles = useStyles({ isRow });
  return (
    <View style={styles.view}>
      <ScrollView contentContainerStyle={styles.body} alwaysBounceVertical={false}>
        {children}
      </ScrollView>
      <ScreenFooter style={styles.footer}>
        {footer}
        <View style={styles.buttons}>
          {button && (
            <View style={isRow && { flex: button.share }}>
              <Button
                variant={button.variant}
                size="large"
                deed={`${button.children} ${food}`}
                onPress={pressOther}
              >
                {button.children}
              </Button>
            </View>
          )}
          <View style={isRow && styles.next}>
            {/* A food that nobody has seen would be skipped with what is proposed for it. */}
            <Button variant="primary" size="large" deed={food && `choose ${food}`} onPress={next}>
              {t('nextButton')}
            </Button>
          </View>
        </View>
      </ScreenFooter>
    </View>
  );
}

interface NoteProps {
  node: CalculatorAppTree | undefined;
  presetsDeviceType: PresetsDeviceEnum;
}

/** Says of a choice that an oven can only cook it with a probe. */
export function ProbeRequiredNote({ node, presetsDeviceType }: NoteProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  if (!node?.data?.temp_based_only || presetsDeviceType !== PresetsDeviceEnum.TOAF) return null;
  return <Typography textAlign="center">{t('probeRequiredDescription')}</Typography>;
}

/** Two buttons have no room beside each other. */
const LARGE_TEXT = 1.3;

const useStyles = makeStyles(({ spacing }, { isRow }: { isRow: boolean }) => ({
  view: { flex: 1 },
  body: { flexGrow: 1, justifyContent: 'center', gap: spacing.m, padding: spacing.sm },
  footer: { gap: spacing.sm, paddingTop: spacing.s },
  buttons: {
    flexDirection: isRow ? 'row' : 'column',
    gap: spacing.s,
    paddingHorizontal: spacing.sm,
    paddingBottom: spacing.s,
  },
  next: { flex: 1 },
}));
