/*
 * Renders one centred line from a translation and hands `Trans` a single accent-coloured text
 * element for the part that can be pressed; the key is typed against the prefix of the `t` that
 * the caller passes in.
 */
import type { Translate } from '@/i18n/i18n';
import type { KnownKey } from '@/i18n/keys';
import { Trans } from '@/i18n/Trans';
import { Typography } from '@/ui/design/theme/Typography';

interface LinkLineProps<P extends string, K extends string> {
  t: Translate<'screens', P>;
  i18nKey: KnownKey<K, 'screens', P>;
  onPress?: () => void;
}

/** A line of text that contains a link to another screen. */
export function LinkLine<P extends string, K extends string>({ t, i18nKey, onPress }: LinkLineProps<P, K>) {
  return (
    <Typography variant="callout" color="textSecondary" textAlign="center">
      <Trans
        t={t}
        i18nKey={i18nKey}
        components={[<Typography key="link" color="textAccent" mode="medium" onPress={onPress} />]}
      />
    </Typography>
  );
}
