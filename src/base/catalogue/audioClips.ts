interface WithClips {
  audio_clips?: string[];
}

/** Inserts the probe's number into the names of audio clips, so that the hub says it. */
export const convertAudioClips = ({
  audioClips,
  probeNumber,
}: {
  audioClips: string[];
  probeNumber: number | string;
}): string[] => audioClips.map((name) => name.replace('{probe_number}', () => String(probeNumber)));

/** Returns alert rules with the probe's number in their audio clips, as hubs need them. */
export function convertNotificationAudioClips<Rule extends WithClips>({
  notifications,
  probeNumber,
}: {
  notifications: Rule[];
  probeNumber?: number | string | null;
}): Rule[] {
  if (probeNumber === undefined || probeNumber === null) return notifications;
  return notifications.map((rule) =>
    rule.audio_clips
      ? { ...rule, audio_clips: convertAudioClips({ audioClips: rule.audio_clips, probeNumber }) }
      : rule,
  );
}

/**
 * Replaces the probe's number in a saved alert rule's audio clips by a placeholder, because the next cook may use
 * another probe.
 */
export const removeProbeNumber = <Rule extends WithClips>(rule: Rule): Rule =>
  rule.audio_clips
    ? {
        ...rule,
        audio_clips: rule.audio_clips.map((name) => name.replace(/^probe_\d$/, 'probe_{probe_number}')),
      }
    : rule;
