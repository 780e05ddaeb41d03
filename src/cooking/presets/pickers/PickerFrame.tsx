import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { usePressAfterRender } from '@/ui/shared/usePressAfterRender';
import { PresetsDeviceEnum } from '../presetsDevice';

/** Props of all pickers for a level of the preset tree. */
export interface PresetPickerProps {
  /** The choices on this level, in ascending order: from light to heavy, or from rare to well done. */
  presetOptions: readonly CalculatorAppTree[];
  /** Called with the path of the choice. */
  onSelectPreset: (path: string) => void;
}

interface Props {
  children: ReactNode;
  /** Shown above the buttons. */
  footer?: ReactNode;
  /** A second button before "Next". `share` is its width in relation to "Next". */
  button?: Pick<ButtonProps, 'children' | 'variant'> & { share: number; onPress: () => void };
  onNext: () => void;
  /** Name of the food. Only needed if the picker asks for several foods, one after another. */
  food?: string;
}

/** Shows a picker, with a button that confirms the choice. */
export function PickerFrame({ children, footer, button, onNext, food }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const isRow = useTextScale() <= LARGE_TEXT;
  const next = usePressAfterRender(onNext);
  const pressOther = usePressAfterRender(() => button?.onPress());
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
                actionKey={`${button.children} ${food}`}
                onPress={pressOther}
              >
                {button.children}
              </Button>
            </View>
          )}
          <View style={isRow && styles.next}>
            {/*
             * Ignore the second press of a double press. It would confirm the default for the next food before the
             * user sees it.
             */}
            <Button variant="primary" size="large" actionKey={food && `choose ${food}`} onPress={next}>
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

/** Shows that the oven needs a probe for this choice. */
export function ProbeRequiredNote({ node, presetsDeviceType }: NoteProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  if (!node?.data?.temp_based_only || presetsDeviceType !== PresetsDeviceEnum.TOAF) return null;
  return <Typography textAlign="center">{t('probeRequiredDescription')}</Typography>;
}

/** Above this text scale, there is no room for two buttons side by side. */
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
