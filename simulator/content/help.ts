/** A help entry; without a category it belongs to no appliance. */
interface Entry {
  category?: 'cooker' | 'thermometer' | 'oven';
}

export interface Question extends Entry {
  faq_id: string;
  question: string;
  answer: string;
  steps: string[];
}

export interface Problem extends Entry {
  troubleshooting_id: string;
  title: string;
  solutions: { issue: string; solution: string }[];
}

export const videos = [
  { about_video_id: 'first-cook', title: 'Your first cook', subtitle: 'Torvel Cooker' },
  { about_video_id: 'probe', title: 'Where the probe goes', subtitle: 'Torvel Quill' },
];

export const questions: Question[] = [
  {
    faq_id: 'share-appliance',
    question: 'Can several people use one appliance?',
    answer: 'Yes. Share it with their e-mail addresses.',
    steps: ['Open the appliance.', 'Choose "Share" and enter an address.'],
  },
  {
    category: 'cooker',
    faq_id: 'clean-lid',
    question: 'How do I clean the lid?',
    answer: 'Wash it by hand and let the seal dry.',
    steps: ['Take the seal out.', 'Wash the lid and the seal with warm water.'],
  },
  {
    category: 'thermometer',
    faq_id: 'charge-probe',
    question: 'How long does a probe charge?',
    answer: 'About ten minutes in the hub are enough for a day.',
    steps: ['Wipe the probe dry.', 'Put it into the hub.'],
  },
  {
    category: 'oven',
    faq_id: 'rack',
    question: 'Which rack position is best for pizza?',
    answer: 'The lowest one.',
    steps: ['Put the rack in before the oven heats up.'],
  },
];

export const problems: Problem[] = [
  {
    troubleshooting_id: 'wifi',
    title: 'The appliance does not reach the Wi-Fi',
    solutions: [
      { issue: 'The signal is weak', solution: 'Move the appliance closer to the router.' },
      { issue: '', solution: 'Restart the router.' },
    ],
  },
  {
    category: 'cooker',
    troubleshooting_id: 'no-pressure',
    title: 'No pressure builds up',
    solutions: [{ issue: 'The seal is missing', solution: 'Press the seal into the lid.' }],
  },
  {
    category: 'thermometer',
    troubleshooting_id: 'no-probe',
    title: 'A probe does not show up',
    solutions: [{ issue: 'The probe is empty', solution: 'Charge it in the hub for ten minutes.' }],
  },
  {
    category: 'oven',
    troubleshooting_id: 'smoke',
    title: 'The oven smokes',
    solutions: [{ issue: '', solution: 'Clean the crumb tray.' }],
  },
];
