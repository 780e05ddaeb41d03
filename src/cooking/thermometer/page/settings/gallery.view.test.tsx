/*
 * Renders two Settings cards in a small viewport for the gallery: a running cook with three
 * cooking-state rules and two ambient alerts, and a finished cook without any rules. Both cards
 * share one store and the same basic cook props.
 */
import { NavigationContainer } from '@react-navigation/native';
import { Provider } from 'react-redux';
import { beforeEach } from 'vitest';
import { page } from 'vitest/browser';
import { startSteak, steakAlertRules } from '@/cooking/thermometer/testing';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { Settings } from './Settings';

beforeEach(() => page.viewport(360, 640));

const { store } = startSteak();
/**
 * The second card passes isFinished after spreading these props, so its true replaces the false
 * here.
 */
const cook = {
  deviceId: 'hub',
  sessionId: 'steak',
  targetTemp: 145,
  isFinished: false,
  canControlCook: true,
};
/**
 * An upper limit is a gt condition, a lower limit an lt one.
 */
const air = [
  { notification_id: 'rise', notification_category: 12, condition: { ambient_temp: { gt: 450 } } },
  { notification_id: 'drop', notification_category: 13, condition: { ambient_temp: { lt: 225 } } },
];

testGallery({
  name: 'cookSettings',
  views: {
    card: (
      <Provider store={store}>
        <NavigationContainer>
          <GalleryPage>
            <Settings
              {...cook}
              cookingStateNotifications={[
                steakAlertRules.remove,
                steakAlertRules.rest,
                steakAlertRules.closing,
              ]}
              sessionNotifications={air}
            />
            <Settings {...cook} cookingStateNotifications={[]} sessionNotifications={[]} isFinished={true} />
          </GalleryPage>
        </NavigationContainer>
      </Provider>
    ),
  },
});
