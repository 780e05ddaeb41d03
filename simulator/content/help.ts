/** A help entry; without a category it belongs to no appliance. */
interface Entry {
  category?: 'cooker' | 'thermometer' | 'oven';
}

export interface Question extends Entry {
  faq_id: string;
  question: string;
  answer: string;
  /** The name of its picture. */
  picture?: string;
  steps: string[];
}

export interface Problem extends Entry {
  troubleshooting_id: string;
  title: string;
  solutions: { issue: string; solution: string }[];
}

/** Each is named like its picture. */
export const videos = [
  { about_video_id: 'first-cook', title: 'Your first cook', subtitle: 'Torvel Cooker' },
  { about_video_id: 'place-probe', title: 'Where the probe goes', subtitle: 'Torvel Quill' },
  { about_video_id: 'mini-oven', title: 'Nine ovens in one', subtitle: 'Torvel MiniOven' },
];

export const questions: Question[] = [
  {
    faq_id: 'share-appliance',
    question: 'Can several people use one appliance?',
    answer:
      'Yes. The owner shares it with up to four people, who may either control it or only watch its cooks.',
    steps: [
      'Open the appliance under "More".',
      'Choose "Share" and enter an e-mail address.',
      'The other person opens the app and accepts.',
    ],
  },
  {
    faq_id: 'away-from-home',
    question: 'Does the app work away from home?',
    answer:
      'Yes, as long as the appliance is on the Wi-Fi at home. Without Wi-Fi it speaks to phones nearby over Bluetooth.',
    steps: [],
  },
  {
    faq_id: 'temperature-unit',
    question: 'How do I change from Fahrenheit to Celsius?',
    answer: 'In the settings. Recipes and presets follow.',
    steps: ['Open "More", then "Settings".', 'Choose the unit of temperature.'],
  },
  {
    category: 'cooker',
    faq_id: 'clean-lid',
    question: 'How do I clean the lid?',
    answer: 'Wash it by hand and let the seal dry before you put it back.',
    picture: 'first-cook',
    steps: [
      'Pull the seal out of its groove.',
      'Wash the lid and the seal with warm water and a little soap.',
      'Dry both and press the seal back in, all the way round.',
    ],
  },
  {
    category: 'cooker',
    faq_id: 'release',
    question: 'Which way of releasing the pressure is the right one?',
    answer:
      'Quick for vegetables and eggs, which would go on cooking. Natural for meat, beans and soups, which would foam.',
    steps: [],
  },
  {
    category: 'thermometer',
    faq_id: 'charge-probe',
    question: 'How long does a probe charge?',
    answer: 'Ten minutes in the hub are enough for a day of cooking.',
    picture: 'place-probe',
    steps: [
      'Wipe the probe dry.',
      'Press it into its place in the hub, until the light of that place is on.',
    ],
  },
  {
    category: 'thermometer',
    faq_id: 'probe-depth',
    question: 'How deep does the probe go in?',
    answer: 'Up to the line on its shaft. The part behind it may get hotter than the one in the food.',
    steps: [],
  },
  {
    category: 'oven',
    faq_id: 'rack',
    question: 'Which rack position is best for pizza?',
    answer: 'The lowest one: the crust needs the heat from below.',
    picture: 'mini-oven',
    steps: ['Put the rack in before the oven heats up.', 'Bake on the tray, without paper under the pizza.'],
  },
  {
    category: 'oven',
    faq_id: 'preheat',
    question: 'Do I have to heat the oven up first?',
    answer: 'For baking and pizza, yes; the oven tells you when it is ready. Air-frying starts cold.',
    steps: [],
  },
];

export const problems: Problem[] = [
  {
    troubleshooting_id: 'wifi',
    title: 'The appliance does not reach the Wi-Fi',
    solutions: [
      { issue: 'The signal is weak', solution: 'Move the appliance closer to the router.' },
      {
        issue: 'The network only has 5 GHz',
        solution: 'Switch 2.4 GHz on in the router. Appliances need it.',
      },
      { issue: '', solution: 'Restart the router, wait for two minutes and connect once more.' },
    ],
  },
  {
    troubleshooting_id: 'no-alerts',
    title: 'My phone stays silent when the food is done',
    solutions: [
      {
        issue: 'Notifications are off',
        solution: "Allow them in the phone's settings, under the Torvel app.",
      },
      { issue: 'The phone saves power', solution: 'Take the app out of the battery optimisation.' },
    ],
  },
  {
    category: 'cooker',
    troubleshooting_id: 'no-pressure',
    title: 'No pressure builds up',
    solutions: [
      { issue: 'The seal is missing', solution: 'Press the seal into the lid.' },
      { issue: 'There is too little liquid', solution: 'Add at least one cup of water or stock.' },
    ],
  },
  {
    category: 'cooker',
    troubleshooting_id: 'lid-locked',
    title: 'The lid does not open',
    solutions: [
      {
        issue: '',
        solution: 'There is still pressure inside. Release the steam and wait for the pin to fall.',
      },
    ],
  },
  {
    category: 'thermometer',
    troubleshooting_id: 'no-probe',
    title: 'A probe does not show up',
    solutions: [
      { issue: 'The probe is empty', solution: 'Charge it in the hub for ten minutes.' },
      {
        issue: 'The hub is too far away',
        solution: 'Put it next to the oven or grill: metal holds signals back.',
      },
    ],
  },
  {
    category: 'oven',
    troubleshooting_id: 'smoke',
    title: 'The oven smokes',
    solutions: [
      { issue: 'Fat has dripped', solution: 'Let the oven cool and clean the crumb tray.' },
      { issue: 'It is new', solution: 'Run it empty at 450 °F for 15 minutes, with an open window.' },
    ],
  },
];
