/*
 * Holds the troubleshooting entries of the help, in English and French. They are grouped into one
 * list for problems of any appliance and one for each kind of appliance, and joined into a single
 * exported list at the end. Within a problem, solutions tied to an `issue` come before one
 * without, which serves as the general advice. The texts are plain data with no placeholders, so
 * units are converted by hand: °F in English, °C in French.
 */
import type { Problem } from './entries.ts';

/**
 * These entries have no `category`, which marks them as belonging to no particular appliance;
 * adding one would tie them to it. The type annotation matters for all four lists: it makes the
 * compiler check that a text is a pair, English first, and that a category is a known key. It
 * can't notice swapped languages, since both are strings. Texts use the typographic apostrophe,
 * which doesn't end a single-quoted string as a straight one would. Numbers follow the language as
 * well: '2.4 GHz' becomes '2,4 GHz' in French.
 */
const general: Problem[] = [
  {
    troubleshooting_id: 'wifi',
    title: ['My appliance won’t connect to Wi-Fi', 'L’appareil ne se connecte pas au Wi-Fi'],
    solutions: [
      {
        issue: ['The signal is weak', 'Le signal est faible'],
        solution: ['Move the appliance closer to the router.', 'Rapprochez l’appareil du routeur.'],
      },
      {
        issue: ['The network only uses 5 GHz', 'Le réseau n’offre que la bande de 5 GHz'],
        solution: [
          'Turn on the 2.4 GHz band in the router’s settings. Appliances need it.',
          'Activez la bande de 2,4 GHz du routeur. Les appareils en ont besoin.',
        ],
      },
      {
        solution: [
          'Restart the router, wait two minutes, then connect the appliance again.',
          'Redémarrez le routeur, attendez deux minutes et reconnectez l’appareil.',
        ],
      },
    ],
  },
  {
    troubleshooting_id: 'no-alerts',
    title: ['I don’t get an alert when the food is done', 'Mon téléphone reste muet quand c’est prêt'],
    solutions: [
      {
        issue: ['Notifications are off', 'Les notifications sont désactivées'],
        solution: [
          'Allow them for the Torvel app in the phone’s settings. You’ll then get alerts from your appliances and probes.',
          'Autorisez-les dans les paramètres du téléphone, sous l’application Torvel. Les alertes des appareils et des sondes arriveront alors.',
        ],
      },
      {
        issue: ['The phone is saving battery', 'Le téléphone économise la batterie'],
        solution: [
          'Turn off battery optimization for the Torvel app.',
          'Retirez l’application de l’optimisation de la batterie.',
        ],
      },
    ],
  },
  {
    troubleshooting_id: 'not-found',
    title: ['The app can’t find my new appliance', 'L’application ne trouve pas mon nouvel appareil'],
    solutions: [
      {
        issue: ['Bluetooth is off or not allowed', 'Le Bluetooth est désactivé ou non autorisé'],
        solution: [
          'Turn it on, and allow it for the Torvel app in the phone’s settings.',
          'Activez-le et autorisez-le pour l’application Torvel dans les paramètres du téléphone.',
        ],
      },
      {
        issue: ['Another phone is connected to it', 'Un autre téléphone y est connecté'],
        solution: [
          'Close the app on that phone, or ask the owner to share the appliance with you.',
          'Fermez l’application sur ce téléphone ou demandez qu’on partage l’appareil avec vous.',
        ],
      },
    ],
  },
];

/**
 * The `category` is a key of `categoryIds`, not the id itself, and has to be repeated in each
 * entry, because the joined list doesn't keep track of which list an entry came from. Some advice
 * also stands in the cooker's user guide, in guides.ts: at least one cup of water or stock, and
 * opening the lid only once the pin has fallen. Change both places together, or the help and the
 * guide will contradict each other. 'lid-locked' has a single solution without an `issue`, as its
 * advice holds whatever the cause.
 */
const cooker: Problem[] = [
  {
    category: 'cooker',
    troubleshooting_id: 'no-pressure',
    title: ['The cooker doesn’t build pressure', 'La pression ne monte pas'],
    solutions: [
      {
        issue: ['The seal is missing', 'Le joint manque'],
        solution: ['Press the seal into the lid.', 'Enfoncez le joint dans le couvercle.'],
      },
      {
        issue: ['There is too little liquid', 'Il y a trop peu de liquide'],
        solution: [
          'Add at least one cup of water or stock.',
          'Ajoutez au moins une tasse d’eau ou de bouillon.',
        ],
      },
    ],
  },
  {
    category: 'cooker',
    troubleshooting_id: 'lid-locked',
    title: ['The lid won’t open', 'Le couvercle ne s’ouvre pas'],
    solutions: [
      {
        solution: [
          'There is still pressure inside. Release the steam and wait for the pin to fall. Never force the lid open.',
          'Il reste de la pression à l’intérieur. Évacuez la vapeur et attendez que la tige retombe. N’ouvrez jamais de force.',
        ],
      },
    ],
  },
  {
    category: 'cooker',
    troubleshooting_id: 'burnt',
    title: ['Food burns on the bottom of the pot', 'Les aliments collent au fond'],
    solutions: [
      {
        issue: ['Bits of food stuck to the pot when you seared', 'Des restes ont attaché en saisissant'],
        solution: [
          'Loosen them with a little liquid and a wooden spoon before you close the lid.',
          'Décollez-les avec un peu de liquide et une cuillère de bois avant de fermer le couvercle.',
        ],
      },
      {
        issue: ['The sauce is thick', 'La sauce est épaisse'],
        solution: [
          'Pour it on top without stirring, and thicken it at the end.',
          'Versez-la sur le dessus sans remuer et épaississez-la à la fin.',
        ],
      },
    ],
  },
];

/**
 * In 'wrong-reading', the two languages give the same boiling point in different units: (212 − 32)
 * × 5 / 9 = 100, so 212 °F is 100 °C. Its last solution has no `issue`, since the test with
 * boiling water helps whether or not the probe touches bone or the pan. The ten minutes of
 * charging in 'no-probe' are also stated in the thermometer's user guide, so the two have to
 * agree.
 */
const thermometer: Problem[] = [
  {
    category: 'thermometer',
    troubleshooting_id: 'no-probe',
    title: ['A probe doesn’t show up', 'Une sonde n’apparaît pas'],
    solutions: [
      {
        issue: ['The probe’s battery is empty', 'La sonde est déchargée'],
        solution: ['Charge it in the hub for ten minutes.', 'Chargez-la dix minutes dans la base.'],
      },
      {
        issue: ['The hub is too far away', 'La base est trop loin'],
        solution: [
          'Put it next to the oven or grill: metal blocks the signal.',
          'Placez-la près du four ou du barbecue : le métal bloque les signaux.',
        ],
      },
    ],
  },
  {
    category: 'thermometer',
    troubleshooting_id: 'signal-lost',
    title: ['A probe keeps disconnecting', 'Le signal d’une sonde se coupe'],
    solutions: [
      {
        issue: ['The probe is behind metal', 'Elle se trouve derrière du métal'],
        solution: [
          'Point its end toward the hub, and keep it clear of foil and pans.',
          'Tournez son extrémité vers la base et éloignez-la du papier d’aluminium et des plats.',
        ],
      },
      {
        issue: ['The probe is in too deep', 'Elle est trop enfoncée'],
        solution: [
          'The part above the line sends the signal and has to stay outside the food.',
          'La partie derrière la ligne émet le signal et doit rester à l’extérieur.',
        ],
      },
    ],
  },
  {
    category: 'thermometer',
    troubleshooting_id: 'wrong-reading',
    title: ['The temperature seems wrong', 'La température semble fausse'],
    solutions: [
      {
        issue: ['The probe touches bone or the pan', 'La sonde touche un os ou le plat'],
        solution: [
          'Pull it back a little, or insert it from the side.',
          'Reculez-la un peu ou piquez par le côté.',
        ],
      },
      {
        solution: [
          'Try the probe in boiling water: it should read about 212 °F, or less at high altitude.',
          'Essayez la sonde dans l’eau bouillante : elle devrait indiquer environ 100 °C, moins en altitude.',
        ],
      },
    ],
  },
  {
    category: 'thermometer',
    troubleshooting_id: 'hub-off',
    title: ['The hub turns itself off', 'La base s’éteint d’elle-même'],
    solutions: [
      {
        solution: [
          'It goes to sleep when all probes are docked, to save its battery. Take out a probe to wake it up.',
          'Elle se met en veille quand aucune sonde n’est sortie, pour ménager sa batterie. Sortez une sonde et elle se réveille.',
        ],
      },
    ],
  },
];

/**
 * The first run in 'smoke' is at 450 °F in English and 230 °C in French: the exact value is about
 * 232 °C, rounded to a setting that is easy to choose. The oven's user guide gives the same 450 F
 * and 15 minutes, so change them together. A problem may mix both kinds of solution or use just
 * one: the solutions of 'smoke' and 'no-remote-start' each name an `issue`, while 'uneven' offers
 * one piece of advice for all cases.
 */
const oven: Problem[] = [
  {
    category: 'oven',
    troubleshooting_id: 'smoke',
    title: ['The oven smokes', 'Le four fume'],
    solutions: [
      {
        issue: ['Fat has dripped', 'Du gras a coulé'],
        solution: [
          'Let the oven cool and clean the crumb tray.',
          'Laissez refroidir le four et nettoyez le ramasse-miettes.',
        ],
      },
      {
        issue: ['The oven is new', 'Il est neuf'],
        solution: [
          'Run it empty at 450 °F for 15 minutes, with an open window.',
          'Faites-le chauffer à vide à 230 °C pendant 15 minutes, fenêtre ouverte.',
        ],
      },
    ],
  },
  {
    category: 'oven',
    troubleshooting_id: 'no-remote-start',
    title: ['I can’t start a cook from the app', 'Une cuisson ne démarre pas depuis l’application'],
    solutions: [
      {
        issue: ['The door is open', 'La porte est ouverte'],
        solution: ['Close it and start again.', 'Fermez-la et recommencez.'],
      },
      {
        issue: ['The oven is waiting for you to confirm', 'Le four attend que quelqu’un vérifie'],
        solution: [
          'Make sure there’s nothing but food inside, then confirm on the oven’s display.',
          'Assurez-vous qu’il ne contient que des aliments et confirmez sur son écran.',
        ],
      },
    ],
  },
  {
    category: 'oven',
    troubleshooting_id: 'uneven',
    title: ['One side browns more than the other', 'Un côté brunit plus que l’autre'],
    solutions: [
      {
        solution: [
          'Rotate the tray halfway through, and leave room around the food. If you use a probe, insert it into the largest piece.',
          'Tournez la plaque à mi-cuisson et laissez de l’espace autour des aliments. Si vous utilisez une sonde, piquez le plus gros morceau.',
        ],
      },
    ],
  },
];

/**
 * The four lists are private to this module, so a new list reaches the help only when it is spread
 * here. The order is that of the lists, with the general problems first. A `troubleshooting_id`
 * has to be unique across all of them, not just within its own list, because nothing here adds the
 * category to it or removes duplicates. `readonly` stops importers from adding or removing entries
 * at compile time; the array itself isn't frozen.
 */
export const problems: readonly Problem[] = [...general, ...cooker, ...thermometer, ...oven];
