/*
 * Brings the shopping screens into the states that the gallery shows. Each view opens its own app,
 * presses its way to a state and leaves it there for testGallery. The app's own texts are French
 * here, so buttons and headings are looked up by their French names, while names from the test
 * data, such as "Soup", stay as they are.
 */
import { Linking } from 'react-native';
import { expect, onTestFinished, vi } from 'vitest';
import { page } from 'vitest/browser';
import { BasketStatus } from '@/cloud/graphql/enums';
import { navigate } from '@/navigation/navigationService';
import { showFrenchOnAllScreens, testGallery } from '@/testing/gallery';
import { holdTimers } from '@/testing/holdTimers';
import { openShopping } from './testing';

showFrenchOnAllScreens();

const button = (name: string | RegExp) => page.getByRole('button', { name });
const shopButton = button('Magasiner avec Walmart');

/**
 * Resolves once the basket's heading is visible, so a view can go on from a screen that is really
 * there. The options go to openShopping unchanged, and their type is taken from it so that the two
 * can't drift apart.
 */
async function openBasket(options?: Parameters<typeof openShopping>[0]) {
  const app = await openShopping(options);
  await expect.element(page.getByRole('heading', { name: 'Mon panier' })).toBeVisible();
  return app;
}

testGallery({
  name: 'shopping',
  views: {
    async basket() {
      const { setOnline } = await openBasket();
      await button('Détails: Soup').click();
      // Goes offline last, so that the basket is loaded and the card is open before the controls
      // change to their offline look.
      setOnline(false);
    },
    async more() {
      await openBasket();
      await button('Plus').click();
      await expect.element(button('Vider le panier')).toBeVisible();
    },
    async leaving() {
      await openBasket();
      // Waits before the timers are held, so that the shop button becomes ready under normal
      // timing.
      await expect.element(shopButton).toBeEnabled();
      // The hold lasts until the test has finished, which keeps the notice about leaving on the
      // screen for the view.
      onTestFinished(holdTimers(3000));
      await shopButton.click();
      await expect.element(page.getByRole('heading', { name: /^VOUS QUITTEZ/ })).toBeVisible();
    },
    async failedLink() {
      // Makes every attempt to open a link fail. The mock is in place before the app opens and is
      // removed afterwards, because Linking is shared with the other views.
      const openURL = vi.spyOn(Linking, 'openURL').mockRejectedValue(new Error('Nothing opens it'));
      onTestFinished(() => openURL.mockRestore());
      await openBasket();
      await expect.element(shopButton).toBeEnabled();
      // Unlike in `leaving`, the hold ends within the test: the notice is first seen on the
      // screen, then the timers go on, the link fails, and the button for copying it appears.
      const endNotice = holdTimers(3000);
      await shopButton.click();
      await expect.element(page.getByRole('heading', { name: /^VOUS QUITTEZ/ })).toBeVisible();
      endNotice();
      await expect.element(button(/Copier le lien/)).toBeVisible();
    },
    async question() {
      await openBasket({ status: BasketStatus.Inactive });
      // Being visible isn't enough here: the button must lie within the visible part of the page.
      await expect.element(button(/garder les articles/)).toBeInViewport();
    },
    async platform() {
      await openShopping({ screen: 'SelectShoppingPlatform' });
      await expect.element(page.getByRole('radio', { name: 'Walmart New' })).toBeVisible();
    },
    async history() {
      await openShopping({ screen: 'BasketHistory' });
      await expect.element(button(/^Ordered on/)).toBeVisible();
    },
    async detail() {
      await openShopping({ screen: 'BasketHistory' });
      // Goes straight to the detail of the basket "old" instead of pressing its row in the
      // history.
      navigate('BasketHistoryDetail', { basketId: 'old' });
      await button('Détails: Soup').click();
    },
  },
});
