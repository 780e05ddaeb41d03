import { memo, useEffect, useEffectEvent, useRef, useState } from 'react';
import { FlatList, View } from 'react-native';
import Animated, { FadeInLeft, FadeInRight } from 'react-native-reanimated';
import { resizeIcon } from '@/cloud/graphql/media/images';
import { useTranslation } from '@/i18n/useTranslation';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { TooltipIdEnum } from '@/state/tooltip/actions';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { PresetListItem } from '@/ui/shared/results/PresetListItem';
import { useIsPainted } from '@/ui/shared/useIsPainted';
import { PresetsDeviceEnum } from '../presetsDevice';
import type { QuickPick } from '../quickPicks';
import { QuickPicks } from './QuickPicks';
import { TorvelAppliance } from './TorvelAppliance';

/** Number of rows that are rendered together with the page. The list adds the others before their animation begins. */
const FIRST_ROWS = 3;
/** Number of rows that appear one after another. A tall phone shows this many. */
const ENTERING_ROWS = 12;
const ROW_DELAY_MS = 50;
/** Space above the highlighted row after scrolling to it, so that earlier rows stay visible. */
const ROOM_ABOVE = 100;
const SCROLL_DELAY_MS = 100;
/** Longer delay for a new list, because its rows must appear before it can scroll. */
const FIRST_SCROLL_DELAY_MS = 600;

/** Whether an oven can only cook the preset with a probe. */
const needsProbe = (data: CalculatorAppTree['data'], device: PresetsDeviceEnum): boolean =>
  device === PresetsDeviceEnum.TOAF && !!data?.temp_based_only;

interface Props {
  presetsDeviceType: PresetsDeviceEnum;
  presetOptions: readonly CalculatorAppTree[];
  highlightedPresetPath: string | undefined;
  /** Whether the user has come back to this level from the next one. */
  enterFromLeft: boolean;
  selectedNodes: readonly CalculatorAppTree[];
  quickPicks: readonly QuickPick[];
  showUserPicks: boolean;
  howMany: number;
  isRefreshing: boolean;
  onRefresh: () => void;
  /** Called with the path of a row or a quick pick. */
  onSelectPreset: (path: string) => void;
  onTvlApplianceSelected: (deviceId: string) => void;
}

/** Shows a level of the preset tree as a list. */
export const PresetsList = memo(function PresetsList({
  presetsDeviceType,
  presetOptions,
  highlightedPresetPath,
  enterFromLeft,
  selectedNodes,
  quickPicks,
  showUserPicks,
  howMany,
  isRefreshing,
  onRefresh,
  onSelectPreset,
  onTvlApplianceSelected,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const appliances = presetOptions.filter(({ data }) => data?.device_category_id);
  const rows = presetOptions.filter(({ data }) => !data?.device_category_id);
  const growth = useTextScale();
  const styles = useStyles({
    isWide: presetOptions.some(({ data }) => data?.description),
    panelHeight: highlightedPresetPath ? PANEL.fixed + PANEL.growing * growth : 0,
  });

  // Add the pictures after the first paint. Before that, the list is still invisible.
  const hasPictures = useIsPainted();
  const list = useRef<FlatList<CalculatorAppTree>>(null);
  const highlighted = rows.findIndex(({ path }) => path && path === highlightedPresetPath);
  const [firstHighlighted] = useState(highlighted);
  const scroll = useEffectEvent(() => {
    list.current?.scrollToIndex({ index: highlighted, viewOffset: ROOM_ABOVE });
  });
  const isNew = useRef(highlighted >= 0);
  useEffect(() => {
    if (highlighted < 0) return;
    const timer = setTimeout(
      () => {
        isNew.current = false;
        scroll();
      },
      isNew.current ? FIRST_SCROLL_DELAY_MS : SCROLL_DELAY_MS,
    );
    return () => clearTimeout(timer);
  }, [highlighted]);

  const hinted = rows.findIndex(({ data }) => needsProbe(data, presetsDeviceType));
  const hasFunctions =
    presetsDeviceType === PresetsDeviceEnum.TOAF &&
    presetOptions.some(({ section_key }) => section_key === 'cooking_method');
  const hasHeader = selectedNodes.length === 0 || hasFunctions || appliances.length > 0;
  const entering = enterFromLeft ? FadeInLeft : FadeInRight;
  return (
    <FlatList
      ref={list}
      data={rows}
      keyExtractor={({ path = '', node_id }) => path || node_id}
      // Render the rows at least up to the highlighted one, because the list can only scroll to a row that is rendered.
      initialNumToRender={Math.max(FIRST_ROWS, firstHighlighted + 1)}
      // Scroll to an estimated position if the row doesn't have one yet, as on a slow phone.
      onScrollToIndexFailed={({ index, averageItemLength }) =>
        list.current?.scrollToOffset({ offset: index * averageItemLength - ROOM_ABOVE })
      }
      refreshControl={<RefreshControlLoader refreshing={isRefreshing} onRefresh={onRefresh} />}
      contentContainerStyle={styles.content}
      ListHeaderComponent={
        hasHeader ? (
          <View style={styles.header}>
            {selectedNodes.length === 0 && (
              <QuickPicks
                quickPicks={quickPicks}
                showUserPicks={showUserPicks}
                hasPictures={hasPictures}
                onItemPress={onSelectPreset}
              />
            )}
            {hasFunctions && (
              <Typography role="heading" variant="title2" style={styles.side}>
                {t('miniOvenFunctionsTitle')}
              </Typography>
            )}
            {appliances.map((node) => (
              <View key={node.path} style={styles.side}>
                <TorvelAppliance
                  node={node}
                  howMany={howMany}
                  onSelect={({ path = '' }) => onSelectPreset(path)}
                  onDeviceSelected={onTvlApplianceSelected}
                />
              </View>
            ))}
          </View>
        ) : undefined
      }
      renderItem={({ item, index }) => (
        <Animated.View
          entering={index < ENTERING_ROWS ? entering.delay(index * ROW_DELAY_MS) : undefined}
          style={styles.side}
        >
          <PresetRow
            node={item}
            presetsDeviceType={presetsDeviceType}
            hasPicture={hasPictures}
            isHighlighted={index === highlighted}
            hasHint={index === hinted}
            onSelectPreset={onSelectPreset}
          />
        </Animated.View>
      )}
    />
  );
});

interface RowProps extends Pick<Props, 'presetsDeviceType' | 'onSelectPreset'> {
  node: CalculatorAppTree;
  hasPicture: boolean;
  isHighlighted: boolean;
  /** Whether the row shows a hint that explains its probe icon. */
  hasHint: boolean;
}

const PresetRow = memo(function PresetRow({
  node: { name, icon, path = '', data = {} },
  presetsDeviceType,
  hasPicture,
  isHighlighted,
  hasHint,
  onSelectPreset,
}: RowProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const { description, is_chef_pick, time_range } = data;
  return (
    <PresetListItem
      title={name}
      description={description}
      iconUrl={hasPicture && icon ? resizeIcon(icon) : undefined}
      tag={
        is_chef_pick
          ? { title: t('chefPick'), size: 'small', color: 'surfaceAccentSecondary', contentColor: 'primary' }
          : undefined
      }
      topRightIconName={time_range && 'time'}
      topRightText={formatTimeRange(time_range, t)}
      rightIconName={needsProbe(data, presetsDeviceType) ? 'thermometer' : undefined}
      rightIconHint={hasHint ? TooltipIdEnum.ProbeOnlyPresets : undefined}
      isHighlighted={isHighlighted}
      onPress={() => onSelectPreset(path)}
    />
  );
});

type Translate = ReturnType<typeof useTranslation<'screens', 'presets'>>['t'];

function formatTimeRange({ min = 0, max = 0 }: { min?: number; max?: number } = {}, t: Translate): string {
  if (!min && !max) return '';
  // Show a single time if the preset has only one, or if both are equal.
  if (!min || !max || min === max) return t('singleTime', { time: min || max });
  return t('timeRange', { firstTime: min, lastTime: max });
}

interface StyleOptions {
  isWide: boolean;
  /** Height of the panel that covers the end of the list. 0 if there is none. */
  panelHeight: number;
}

/** Height of the panel that asks how many pieces to cook. Its growing part depends on the text size. */
const PANEL = { fixed: 120, growing: 80 } as const;

const useStyles = makeStyles(({ spacing }, { isWide, panelHeight }: StyleOptions) => {
  const gap = isWide ? spacing.sm : spacing.s;
  return {
    content: { gap, paddingTop: spacing.sm, paddingBottom: panelHeight || spacing.l },
    header: { gap },
    side: { marginHorizontal: spacing.sm },
  };
});
