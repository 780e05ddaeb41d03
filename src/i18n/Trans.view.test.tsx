/*
 * Renders a translated warning into a browser page, and checks that the text between its tags can
 * be pressed as a link and that the whole text follows a change of the browser's language.
 */
import { createRoot } from 'react-dom/client';
import { Text } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { localeService } from '@/platform/locale';
import { Trans } from './Trans';
import { useTranslation } from './useTranslation';

function OpenDoor({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation('common', { keyPrefix: 'operatingWarningDescription' });
  return (
    <Text testID="warning">
      <Trans
        t={t}
        i18nKey="1"
        values={{ remainingTime: 90 }}
        components={[<Text key="time" accessibilityRole="link" onPress={onPress} />]}
      />
    </Text>
  );
}

test("an element renders the text between its tags, and the text changes with the phone's language", async () => {
  const onPress = vi.fn();
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => root.unmount());
  root.render(<OpenDoor onPress={onPress} />);

  const warning = page.getByTestId('warning');
  await expect.element(warning).toHaveTextContent('Cook will end in 1m 30s if left open');
  await page.getByRole('link', { name: '1m 30s' }).click();
  expect(onPress).toHaveBeenCalledOnce();

  // The getter must be replaced before the check, which then finds French. The test calls `render`
  // only once, so the new text has to come from the mounted component updating itself.
  vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  localeService.checkLanguageChange();
  await expect
    .element(warning)
    .toHaveTextContent('La cuisson prendra fin dans 1m 30s si la porte reste ouverte');
});
