/** The user guides by file name. Each has a title, and chapters with their lines. */
export const guides: Readonly<
  Record<string, { title: string; chapters: Readonly<Record<string, string[]>> }>
> = {
  'torvel-cooker': {
    title: 'Torvel Cooker',
    chapters: {
      'Before you begin': [
        'Wash the pot, the lid and the seal, and dry them.',
        'Put the cooker on a flat place, away from the edge.',
        'Keep its vent clear of cupboards: steam comes out there.',
      ],
      'Cooking under pressure': [
        'Put in at least one cup of water or stock.',
        'Never fill the pot above the line that says MAX.',
        'Turn the lid until it sounds, then start the cook.',
        'Open the lid only when the pin has fallen.',
      ],
      Cleaning: ['Unplug the cooker and let it cool.', 'The pot and the rack may go into the dishwasher.'],
    },
  },
  'torvel-quill': {
    title: 'Torvel Quill',
    chapters: {
      'Before you begin': ['Charge the probes in the hub for ten minutes.', 'Wash the probes by hand.'],
      'Where the probe goes': [
        'Push it into the thickest part, past the line on it.',
        'Keep it away from bones and from the pan.',
      ],
      Cleaning: ['Wipe the hub with a damp cloth.', 'Dry the probes before they go back into the hub.'],
    },
  },
  'torvel-minioven': {
    title: 'Torvel MiniOven',
    chapters: {
      'Before you begin': [
        'Leave a hand of room on each side of the oven.',
        'Run it empty at 450 F for 15 minutes, with an open window.',
      ],
      'Racks and trays': [
        'Toast lies in the middle, a roast at the bottom.',
        'The crumb tray stays in while the oven is hot.',
      ],
      Cleaning: ['Let the oven cool.', 'Empty the crumb tray after each use.'],
    },
  },
};
