interface WithClips {
  audio_clips?: string[];
}

/** A clip's name may hold the number of the probe that the hub is to say. */
export const convertAudioClips = ({
  audioClips,
  probeNumber,
}: {
  audioClips: string[];
  probeNumber: number | string;
}): string[] => audioClips.map((name) => name.replace('{probe_number}', () => String(probeNumber)));

/** The alert rules as the hub takes them. */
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

/** Rules that were kept of a preset's cook name the probe that it was on, whichever they cook on next. */
export const forgetProbe = <Rule extends WithClips>(rule: Rule): Rule =>
  rule.audio_clips
    ? {
        ...rule,
        audio_clips: rule.audio_clips.map((name) => name.replace(/^probe_\d$/, 'probe_{probe_number}')),
      }
    : rule;
