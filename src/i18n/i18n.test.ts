import { expect, onTestFinished, test, vi } from 'vitest';
import { english } from './english';
import { french } from './french';

const phone = vi.hoisted(() => ({ languageCode: 'en', languageRegionCode: 'US' }));
vi.mock('@/platform/locale/phoneSettings', () => ({
  phoneSettings: { getPhoneLocale: () => phone, getTimeZone: () => 'UTC' },
}));

async function startApp(languageCode: string, languageRegionCode: string) {
  Object.assign(phone, { languageCode, languageRegionCode });
  vi.resetModules();
  const { localeService } = await import('@/platform/locale');
  const { i18n, textsReady } = await import('./i18n');
  await textsReady;
  return { i18n, localeService };
}

test.each([
  ['en', 'US', 'Cooker'],
  ['fr', 'CA', 'Cuiseur'],
  ['fr', 'FR', 'Cooker'],
  ['de', 'DE', 'Cooker'],
])('a phone set to %s-%s starts in the right language', async (language, region, text) => {
  const { i18n } = await startApp(language, region);
  expect(i18n.t('deviceShortName.SC')).toBe(text);
});

test('texts that load late replace the English ones', async () => {
  const pendingTexts = Promise.withResolvers<void>();
  const loadTexts = vi
    .fn()
    .mockRejectedValueOnce(new Error('offline'))
    .mockReturnValueOnce(pendingTexts.promise);
  const resources: Partial<Record<string, object>> = { en: english };
  vi.doMock('./resources', () => ({ resources, loadTexts }));
  onTestFinished(() => void vi.doUnmock('./resources'));
  const { i18n } = await startApp('fr', 'CA');
  expect(i18n.t('deviceShortName.SO')).toBe('Oven');
  resources['fr-CA'] = french;
  pendingTexts.resolve();
  await vi.waitFor(() => expect(i18n.t('deviceShortName.SO')).toBe('Four'));
});

test("the texts follow a change of the phone's language", async () => {
  const { i18n, localeService } = await startApp('en', 'US');
  const listener = vi.fn();
  i18n.onChange(listener);
  const t = i18n.bind('common', 'deviceShortName');
  expect(i18n.bind('common', 'deviceShortName')).toBe(t);

  Object.assign(phone, { languageCode: 'fr', languageRegionCode: 'CA' });
  localeService.checkLanguageChange();
  await vi.waitFor(() => expect(listener).toHaveBeenCalledOnce());
  expect(i18n.language).toBe('fr-CA');
  expect(i18n.bind('common', 'deviceShortName')('SO')).toBe('Four');
});

test.each([
  ['en', 'US', ['just now', '1 minute ago', '20 minutes ago', '2 years ago', '']],
  ['fr', 'CA', ['à l’instant', 'il y a 1 minute', 'il y a 20 minutes', 'il y a 2 ans', '']],
])('a phone set to %s-%s says how long ago something was', async (language, region, expected) => {
  await startApp(language, region);
  const { timeAgo } = await import('./timeAgo');
  const now = Date.parse('2026-07-01T18:00:00Z');
  const times = [
    '2026-07-01T18:00:05Z',
    '2026-07-01T17:59:00Z',
    '2026-07-01T17:40:00Z',
    '2024-06-01',
    'never',
  ];
  expect(times.map((time) => timeAgo(time, now))).toEqual(expected);
});

test('texts contain formatted durations and dates', async () => {
  const { i18n, localeService } = await startApp('en', 'US');
  const date = new Date(2026, 2, 5, 12);
  const texts = () => [
    i18n.t('ovenProgress.estimatedTime', { count: 90, from: 'minutes' }),
    i18n.t('ovenClock', { val: 307 }),
    i18n.t('calendar.shortMonthDay', { date }),
    i18n.t('calendar.lastWeekday', { date, day: 'unrelated' }),
    i18n.t('calendar.relativeDay', { val: -1 }),
    i18n.t('calendar.relativeDay', { val: 3 }),
  ];
  expect(texts()).toEqual(['~1h 30m remain', '5:07', 'Mar 5', 'Last Thursday', 'yesterday', 'in 3 days']);
  Object.assign(phone, { languageCode: 'fr', languageRegionCode: 'CA' });
  localeService.checkLanguageChange();
  await vi.waitFor(() => expect(i18n.language).toBe('fr-CA'));
  expect(texts()).toEqual(['Reste ~1h 30m', '5:07', '5 mars', 'jeudi dernier', 'hier', 'dans 3 jours']);
});

test('a text depends on its count and its context', async () => {
  const { i18n } = await startApp('en', 'US');
  const title = (count: number) =>
    i18n.t('screens:manualSetup.alertTitle', { count, context: 'someProbesFailed' });
  expect([1, 3].map(title)).toEqual(['1 Probe Failed To Start', '3 Probes Failed To Start']);
  const options = { from: 'minutes', style: 'short', smallestUnit: 'minute' };
  const estimate = (count: number) =>
    i18n.t('components:ovenActiveCook.estimatedTime', { count, ...options });
  expect([0, 1, 7].map(estimate)).toEqual(['in -- mins', 'in ~1 min', 'in ~7 mins']);

  const french = await startApp('fr', 'CA');
  const hours = (count: number) => french.i18n.t('common:timeUnit.longHour', { count });
  expect([0, 1, 2].map(hours)).toEqual(['heure', 'heure', 'heures']);
});

test("a bound function adds its namespace and key prefix to keys that don't name a namespace", async () => {
  const { i18n } = await startApp('en', 'US');
  const t = i18n.bind('errors', 'validation.email');
  expect(t('required')).toBe('Email is required');
  expect(i18n.t('errors:validation.email.required')).toBe('Email is required');
  expect(i18n.bind()('errors:unauthenticated')).toBe('Unauthenticated');
  // @ts-expect-error A key that no table has doesn't compile.
  expect(t('require')).toBe('');
});
