/*
 * Renders probe cards in their display states as gallery views, grouped into actions, cooks,
 * errors, idle probes and compact cards. `HubCard` starts an app with mocked probes, asks it for
 * the props of each state and lays the cards out in rows. The length of a row decides the variant:
 * a single card is full, and cards that share a row are compact.
 */
import { NavigationContainer } from '@react-navigation/native';
import { useState } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import type { ProbeDisplay } from '@/base/catalogue/probeDisplay';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { getCardFrame } from '@/ui/shared/cards/cardFrame';
import { ProbeDisplayCardContainer } from './ProbeDisplayCardContainer';
import { startAppWithProbes } from './testing';

interface Props {
  /** States of the probes to show, row by row. */
  rows: readonly (readonly ProbeDisplay[])[];
}

/**
 * The states of a row, joined, are its key, and each state is the key of its place. So a view
 * can't contain the same row twice, nor a row the same state twice. "standby" may appear twice in
 * the idle view, because its two rows differ.
 */
function HubCard({ rows }: Props) {
  // The initializer function runs only on the first render. Calling `startAppWithProbes` directly
  // in the body would create another store on each render, and the cards would lose their state.
  const [{ store, getProps }] = useState(() => startAppWithProbes());
  const styles = useStyles({ growth: useTextScale() });
  return (
    <Provider store={store}>
      <NavigationContainer>
        <GalleryPage>
          <View style={styles.card}>
            {rows.map((row) => (
              <View key={row.join()} style={styles.row}>
                {row.map((state) => (
                  <View key={state} style={styles.place}>
                    <ProbeDisplayCardContainer
                      {...getProps(state)}
                      variant={row.length > 1 ? 'compact' : 'full'}
                    />
                  </View>
                ))}
              </View>
            ))}
          </View>
        </GalleryPage>
      </NavigationContainer>
    </Provider>
  );
}

/**
 * With text scaled above 1.3 the cards of a row are stacked. `flex: 1` is dropped then, because in
 * a column it would divide the height instead of the width. At exactly 1.3 two cards still share
 * the row equally.
 */
const useStyles = makeStyles((theme, { growth }: { growth: number }) => ({
  card: { ...getCardFrame(theme), gap: theme.spacing.s },
  row: { flexDirection: growth > 1.3 ? 'column' : 'row', gap: theme.spacing.s },
  place: { flex: growth > 1.3 ? undefined : 1 },
}));

testGallery({
  name: 'probe-cards',
  views: {
    actions: (
      <HubCard
        key="actions"
        rows={[
          ['actionStart'],
          ['actionTapToContinue'],
          ['actionUndockProbe'],
          ['actionResting'],
          ['actionFinished'],
        ]}
      />
    ),
    cooks: (
      <HubCard
        key="cooks"
        rows={[
          ['cookingActive'],
          ['cookingCalculating'],
          ['cookingWithOtherDevice'],
          ['gcLinked'],
          ['gcUnavailable'],
        ]}
      />
    ),
    errors: (
      <HubCard
        key="errors"
        rows={[
          ['errorOverheat'],
          ['errorDisconnected'],
          ['errorSensorFail'],
          ['errorInsertionWarning'],
          ['errorOverheatNoSession'],
          ['errorSensorFailNoSession'],
        ]}
      />
    ),
    idle: (
      <HubCard key="idle" rows={[['standby'], ['liveReading', 'charging'], ['disconnected', 'standby']]} />
    ),
    compact: (
      <HubCard
        key="compact"
        rows={[
          ['actionStart', 'actionTapToContinue'],
          ['cookingActive', 'actionFinished'],
          ['errorOverheat', 'gcLinked'],
          ['cookingWithOtherDevice', 'actionUndockProbe'],
        ]}
      />
    ),
  },
});
