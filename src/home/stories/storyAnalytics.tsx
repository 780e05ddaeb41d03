import { type ComponentType, createContext, type ReactNode, useContext, useMemo, useState } from 'react';
import { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import {
  createNavigateToOverviewPayload,
  createStoryAnalyticLoggers,
  type StoryEvent,
  type StoryView,
} from './storyEvents';

/** What the viewer shows. It isn't part of what is drawn, so that nothing is drawn anew when it changes. */
interface ViewerRecord extends Omit<StoryView, 'durationPlayed'> {
  /** When the film's length became known, in ms. */
  startTime?: number;
}

function createRecord() {
  let record: ViewerRecord = {};
  return {
    getState: () => record,
    updateState(change: ViewerRecord) {
      record = { ...record, ...change };
    },
  };
}

export const StoryAnalyticsContext = createContext<ReturnType<typeof createRecord>>({
  getState: () => ({}),
  updateState: () => undefined,
});

export function StoriesModalProvider({ children }: { children: ReactNode }) {
  const [record] = useState(createRecord);
  return <StoryAnalyticsContext value={record}>{children}</StoryAnalyticsContext>;
}

export function withStoryAnalyticsProvider<Props extends object>(Screen: ComponentType<Props>) {
  return function StoryAnalytics(props: Props) {
    return (
      <StoriesModalProvider>
        <Screen {...props} />
      </StoriesModalProvider>
    );
  };
}

/** Tells of what somebody does with the story on the screen. */
export function useStoryAnalyticsContext() {
  const { getState, updateState } = useContext(StoryAnalyticsContext);
  const navigateToOverview = useNavigateToOverview({ replace: true, fade: true });
  return useMemo(() => {
    function look(): StoryView {
      const { startTime, ...view } = getState();
      return { ...view, durationPlayed: startTime && (Date.now() - startTime) / 1000 };
    }
    return {
      logStoryEvent: (event: StoryEvent) => createStoryAnalyticLoggers(look())[event](),
      updateStoryAnalyticsState: updateState,
      navigateToOverviewWithAnalytics: () => navigateToOverview(createNavigateToOverviewPayload(look())),
    };
  }, [getState, updateState, navigateToOverview]);
}
