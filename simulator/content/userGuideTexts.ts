/** The user guides by file name. Each has a title, and chapters with their lines. */
export const userGuideTexts: Readonly<
  Record<string, { title: string; chapters: Readonly<Record<string, string[]>> }>
> = {
  'torvel-cooker': {
    title: 'Torvel Cooker',
    chapters: {
      'Before you begin': [
        'Wash the pot, the lid and the seal, and dry them.',
        'Put the cooker on a flat surface, away from the edge.',
        'Keep cupboards clear of the vent, where the steam comes out.',
      ],
      'Cooking under pressure': [
        'Put in at least one cup of water or stock.',
        'Never fill the pot above the line that says MAX.',
        'Turn the lid until you hear a sound, then start the cook.',
        'Open the lid only when the pin has dropped.',
      ],
      Cleaning: ['Unplug the cooker and let it cool.', 'The pot and the rack can go in the dishwasher.'],
    },
  },
  'torvel-quill': {
    title: 'Torvel Quill',
    chapters: {
      'Before you begin': ['Charge the probes in the hub for ten minutes.', 'Wash the probes by hand.'],
      'Where the probe goes': [
        'Insert it into the thickest part, up to the line on the probe.',
        'Keep it away from bones and from the pan.',
      ],
      Cleaning: ['Wipe the hub with a damp cloth.', 'Dry the probes before you put them back in the hub.'],
    },
  },
  'torvel-minioven': {
    title: 'Torvel MiniOven',
    chapters: {
      'Before you begin': [
        'Leave four inches of space on each side of the oven.',
        'Run it empty at 450 F for 15 minutes, with an open window.',
      ],
      'Racks and trays': [
        'Use the middle rack for toast, and the bottom rack for roasts.',
        'Leave the crumb tray in while the oven is hot.',
      ],
      Cleaning: ['Let the oven cool.', 'Empty the crumb tray after each use.'],
    },
  },
};
