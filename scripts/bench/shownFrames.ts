import type { CDPSession } from 'playwright';

/**
 * Trace event of a frame. A frame may have two events: one for what the browser moved without the page's code, and one
 * for what the code rendered.
 */
interface FrameReport {
  frame_source: number;
  frame_sequence: number;
  scroll_state: string;
  state: string;
}
interface Entry {
  name: string;
  args: { frame_reporter?: FrameReport };
}

const CATEGORY = 'disabled-by-default-devtools.timeline.frame';

/**
 * Starts to count the frames that users see of a scrolling page. Browsers scroll without waiting for the page's code,
 * so a page can look smooth while its code is late. Returns a function that stops counting and returns the frames per
 * second shown while scrolling, of 60 expected.
 */
export async function countShownFrames(session: CDPSession): Promise<() => Promise<number>> {
  const entries: Entry[] = [];
  session.on('Tracing.dataCollected', ({ value }) => entries.push(...(value as unknown as Entry[])));
  const traceConfig = { includedCategories: [CATEGORY] };
  await session.send('Tracing.start', { transferMode: 'ReportEvents', traceConfig });
  return async () => {
    const isWhole = new Promise((resolve) => session.once('Tracing.tracingComplete', resolve));
    await session.send('Tracing.end');
    await isWhole;
    const wasShown = new Map<string, boolean>();
    for (const { name, args } of entries) {
      const frameReport = name === 'PipelineReporter' ? args.frame_reporter : undefined;
      if (
        !frameReport ||
        frameReport.scroll_state === 'SCROLL_NONE' ||
        frameReport.state === 'STATE_NO_UPDATE_DESIRED'
      )
        continue;
      const frame = `${frameReport.frame_source} ${frameReport.frame_sequence}`;
      wasShown.set(frame, wasShown.get(frame) || frameReport.state !== 'STATE_DROPPED');
    }
    const shown = [...wasShown.values()].filter(Boolean).length;
    if (shown === 0) throw new Error('Nothing has scrolled');
    return (60 * shown) / wasShown.size;
  };
}
