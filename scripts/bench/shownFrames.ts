import type { CDPSession } from 'playwright';

/** Of one frame the browser may tell twice: what moved without the page's code, and what the code had drawn. */
interface Telling {
  frame_source: number;
  frame_sequence: number;
  scroll_state: string;
  state: string;
}
interface Entry {
  name: string;
  args: { frame_reporter?: Telling };
}

const CATEGORY = 'disabled-by-default-devtools.timeline.frame';

/**
 * Follows what people see of a page that scrolls. Browsers move it without waiting for the page's code, so that it can
 * run smoothly while the code is late. The answer ends this and gives the frames a second that were shown while it
 * scrolled, of the 60 that were due.
 */
export async function followShownFrames(session: CDPSession): Promise<() => Promise<number>> {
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
      const told = name === 'PipelineReporter' ? args.frame_reporter : undefined;
      if (!told || told.scroll_state === 'SCROLL_NONE' || told.state === 'STATE_NO_UPDATE_DESIRED') continue;
      const frame = `${told.frame_source} ${told.frame_sequence}`;
      wasShown.set(frame, wasShown.get(frame) || told.state !== 'STATE_DROPPED');
    }
    const shown = [...wasShown.values()].filter(Boolean).length;
    if (shown === 0) throw new Error('Nothing has scrolled');
    return (60 * shown) / wasShown.size;
  };
}
