/** Each is named like its picture. */
export const videos = [
  { about_video_id: 'first-cook', title: 'Your first cook', subtitle: 'Torvel Cooker' },
  { about_video_id: 'place-probe', title: 'Where the probe goes', subtitle: 'Torvel Quill' },
  { about_video_id: 'mini-oven', title: 'Nine ovens in one', subtitle: 'Torvel MiniOven' },
];
