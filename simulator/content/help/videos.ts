import type { Text } from './entries.ts';

export interface HelpVideo {
  /** Id of the video, and name of its picture. */
  about_video_id: string;
  title: Text;
  /** Name of the appliance. */
  subtitle: string;
}

export const videos: readonly HelpVideo[] = [
  {
    about_video_id: 'first-cook',
    title: ['Your first cook', 'Votre première cuisson'],
    subtitle: 'Torvel Cooker',
  },
  {
    about_video_id: 'place-probe',
    title: ['Where the probe goes', 'Où placer la sonde'],
    subtitle: 'Torvel Quill',
  },
  {
    about_video_id: 'mini-oven',
    title: ['Nine ovens in one', 'Neuf fours en un'],
    subtitle: 'Torvel MiniOven',
  },
];
