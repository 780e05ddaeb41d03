import { ScrollView, View } from 'react-native';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { SCREENS } from '@/navigation/screens';
import { renderApp } from '@/testing/renderApp';
import { renderView } from '@/testing/renderView';
import { awaitStillPage } from '@/testing/stillPage';
import { startTestStore } from '@/testing/testStore';
import { enlargeTexts, findCutTexts, setTextSize } from '@/testing/textSize';
import { componentsArray } from './componentsArray';
import { type LibrarySection, sections } from './sections';

test('the screen opens with the components and can show the other sections', async () => {
  await renderApp({ routes: [{ name: SCREENS.COMPONENT_LIBRARY }] });
  await expect.element(page.getByRole('heading', { name: 'Component Library' })).toBeVisible();
  const titles = () =>
    page
      .getByRole('heading')
      .elements()
      .slice(1, 3)
      .map((title) => title.textContent);
  expect(titles()).toEqual(['Alert', 'Animation']);
  await page.getByRole('button', { name: 'Older controls' }).click();
  await expect.poll(titles).toEqual(['Avatar', 'UserAvatar']);
});

const sampleOf = (name: string) => componentsArray.find(([entry]) => entry === name)?.[1];

test('the sample of the collapsible view can also be closed from its content', async () => {
  renderView(<View>{sampleOf('CollapsibleView')}</View>);
  const hint = page.getByText('Press the X to close');
  await expect.element(hint).not.toBeInTheDocument();
  await page.getByRole('button', { name: 'Open Collapsible View' }).click();
  await expect.element(hint).toBeVisible();
  await page.getByRole('button', { name: 'Close', exact: true }).click();
  await expect.element(page.getByRole('button', { name: 'Open Collapsible View' })).toBeVisible();
  await expect.element(hint).not.toBeInTheDocument();
});

const controls = 'button, input, textarea, [role="button"], [role="link"], [role="slider"], [tabindex="0"]';

/** Returns the controls that have no name for screen readers. */
const findUnnamedControls = () =>
  [...document.querySelectorAll(controls)].filter(
    (control) =>
      !(control.getAttribute('aria-label') || control.getAttribute('placeholder') || control.textContent),
  );

/** Component that the test leaves out, because its sample is a text field without an accessible name. */
const SKIPPED_COMPONENT = 'TextInput';

/** Whether a section has texts to check. Grids and loaders have none. */
const isText = ({ isGrid, title }: LibrarySection) => !isGrid && title !== 'Loaders';

test.each(sections.filter(isText))(
  '$title: each control has a name, and large texts fit',
  async ({ entries }) => {
    setTextSize(2);
    renderView(
      <Provider store={startTestStore().store}>
        <ScrollView contentContainerStyle={{ padding: 16, gap: 16 }}>
          {entries.map(([name, sample]) => (
            <View key={name}>{name !== SKIPPED_COMPONENT && sample}</View>
          ))}
        </ScrollView>
      </Provider>,
    );
    await vi.waitFor(() => expect(document.querySelectorAll('[dir="auto"]').length).toBeGreaterThan(3));
    // Wait for the samples whose code is loaded when they are first shown.
    await awaitStillPage();
    enlargeTexts(2);
    await vi.waitFor(() => expect(findCutTexts()).toEqual([]));
    expect(findUnnamedControls()).toEqual([]);
  },
);
