import { type ComponentType, createContext, type ReactNode, useContext, useMemo, useState } from 'react';
import { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import {
  createNavigateToOverviewPayload,
  createStoryAnalyticLoggers,
  type StoryEvent,
  type VisibleStory,
} from './storyEvents';

/**
 * The visible story and video, for analytics. Kept outside of React's state, so that a change doesn't render anything
 * again.
 */
interface ViewerRecord extends Omit<VisibleStory, 'durationPlayed'> {
  /** Time when the video started to play, in ms since 1970. */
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

/** Returns functions that log what the user does with the story on the screen. */
export function useStoryAnalyticsContext() {
  const { getState, updateState } = useContext(StoryAnalyticsContext);
  const navigateToOverview = useNavigateToOverview({ replace: true, fade: true });
  return useMemo(() => {
    function getView(): VisibleStory {
      const { startTime, ...view } = getState();
      return { ...view, durationPlayed: startTime && (Date.now() - startTime) / 1000 };
    }
    return {
      logStoryEvent: (event: StoryEvent) => createStoryAnalyticLoggers(getView())[event](),
      updateStoryAnalyticsState: updateState,
      navigateToOverviewWithAnalytics: () => navigateToOverview(createNavigateToOverviewPayload(getView())),
    };
  }, [getState, updateState, navigateToOverview]);
}
