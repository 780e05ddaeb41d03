/*
 * Holds the frequently asked questions of the help section as plain data, in English and French,
 * and exports them as one list. Four lists, one for questions that fit no single appliance and
 * three for the kinds of appliance, are joined at the end, which fixes their order. Each text is a
 * pair with English first and French second, and only the position tells the languages apart. An
 * entry carries an answer, instructions or both. It refers to pictures, screens and pages by name,
 * so those names have to agree with the places that define them, such as the video ids in
 * `videos.ts`.
 */
import type { Question } from './entries.ts';

/**
 * These entries leave out `category`, since they concern more than one kind of appliance.
 * `change-network` has no `answer`: its two instruction sets are alternatives, not one sequence.
 * With the first set, the appliance is moved to the new network in three steps. With the second,
 * the router takes over the old name and password, and nothing has to be done on the appliances.
 * Labels such as "More" and "Cook Control" are quoted inside the texts, in both languages, so a
 * renamed label has to be changed in both halves of each pair that mentions it.
 */
const general: Question[] = [
  {
    faq_id: 'share-appliance',
    question: [
      'Can several people use the same appliance?',
      'Plusieurs personnes peuvent-elles utiliser un même appareil?',
    ],
    answer: [
      'Yes. The owner can share it, and decides whether others control it or only follow its cooks.',
      'Oui. La personne propriétaire le partage; les autres peuvent le contrôler ou seulement suivre les cuissons.',
    ],
    instructions: [
      {
        screens: 'help-share',
        steps: [
          ['Open the appliance', 'Ouvrez l’appareil'],
          ['Choose who can use it', 'Choisissez qui peut l’utiliser'],
          ['The other person accepts', 'L’autre personne accepte'],
        ],
        note: [
          'If an invitation isn’t answered, you can send it again from the same page.',
          'Une invitation restée sans réponse peut être renvoyée depuis la même page.',
        ],
      },
    ],
  },
  {
    faq_id: 'away-from-home',
    question: ['Does the app work away from home?', 'L’application fonctionne-t-elle hors de la maison?'],
    answer: [
      'Yes, as long as the appliance is on the Wi-Fi at home. Without Wi-Fi, it connects to nearby phones via Bluetooth. This applies to the cooker, the oven and the thermometer’s probes.',
      'Oui, tant que l’appareil est connecté au Wi-Fi de la maison. Sans Wi-Fi, il communique par Bluetooth avec les téléphones à proximité. C’est vrai pour le cuiseur, le four et les sondes d’un thermomètre.',
    ],
  },
  {
    faq_id: 'temperature-unit',
    question: [
      'How do I change from Fahrenheit to Celsius?',
      'Comment passer des degrés Fahrenheit aux degrés Celsius?',
    ],
    answer: [
      'Change it once in the app. It then applies to recipes, presets and cooks in progress.',
      'Faites-le une seule fois dans l’application. Le changement s’applique aux recettes, aux préréglages et aux cuissons en cours.',
    ],
    instructions: [
      {
        steps: [
          ['Open "More", then "Temperature Units".', 'Ouvrez « Plus », puis « Unités de température ».'],
          ['Choose Fahrenheit or Celsius.', 'Choisissez Fahrenheit ou Celsius.'],
        ],
      },
    ],
  },
  {
    faq_id: 'new-phone',
    question: [
      'I have a new phone. Do I have to set everything up again?',
      'J’ai un nouveau téléphone. Dois-je tout configurer de nouveau?',
    ],
    answer: [
      'No. Log in with the same account, and you’ll find your appliances, favorites and past cooks. Allow Bluetooth and notifications when the app asks for them.',
      'Non. Connectez-vous avec le même compte : vos appareils, vos favoris et vos cuissons passées y sont. Autorisez le Bluetooth et les notifications quand l’application le demande.',
    ],
  },
  {
    faq_id: 'change-network',
    question: [
      'I have a new router. How do I connect my appliance to it?',
      'Nous avons un nouveau routeur. Comment y connecter l’appareil?',
    ],
    instructions: [
      {
        steps: [
          [
            'Stand next to the appliance, with Bluetooth turned on.',
            'Placez-vous près de l’appareil, Bluetooth activé.',
          ],
          [
            'In "Cook Control", tap the thermometer’s Wi-Fi symbol. For a cooker or an oven, open it and tap the message about its connection.',
            'Dans « Contrôle cuisson », touchez le symbole Wi-Fi du thermomètre. Pour un cuiseur ou un four, ouvrez l’appareil et touchez le message sur sa connexion.',
          ],
          [
            'Follow the instructions, choose the new network and type its password. If only Bluetooth connects, tap the symbol again.',
            'Suivez les instructions, choisissez le nouveau réseau et entrez son mot de passe. Si seul le Bluetooth se connecte, touchez le symbole de nouveau.',
          ],
        ],
      },
      {
        steps: [
          [
            'Give the new router the name and the password of the old one.',
            'Donnez au nouveau routeur le nom et le mot de passe de l’ancien.',
          ],
          [
            'All appliances will then reconnect automatically.',
            'Tous les appareils le retrouvent alors d’eux-mêmes.',
          ],
        ],
      },
    ],
  },
  {
    faq_id: 'warranty',
    question: ['How long is the warranty?', 'Quelle est la durée de la garantie?'],
    answer: [
      'One year from the day you bought the appliance. Keep the receipt as proof of that date.',
      'Un an à compter du jour de l’achat. Conservez le reçu : c’est sa date qui compte.',
    ],
    link: {
      text: ['Terms of Service', 'Conditions d’utilisation'],
      icon: 'help-page',
      page: 'pages/terms-of-service',
    },
  },
];

/**
 * Each entry repeats `category: 'cooker'`, because the lists are merged later and the name of this
 * array is then lost. Only the first entry has an `illustration`; its value is also a video id in
 * `videos.ts` and a picture name in `drawings.ts`, so the three have to change together. `liquid`
 * and `fill-line` give the lower and the upper limit for the same pot and should stay consistent:
 * at least one cup of thin liquid, at most two thirds full. In a pot of 6 litres that means up to
 * 4 litres of stew, but only 3 litres of rice or beans.
 */
const cooker: Question[] = [
  {
    category: 'cooker',
    faq_id: 'clean-lid',
    question: ['How do I clean the lid?', 'Comment nettoyer le couvercle?'],
    answer: [
      'Wash it by hand and let the seal dry before you put it back.',
      'Lavez-le à la main et laissez sécher le joint avant de le remettre.',
    ],
    illustration: 'first-cook',
    instructions: [
      {
        steps: [
          ['Pull the seal out of its groove.', 'Retirez le joint de sa rainure.'],
          [
            'Wash the lid and the seal with warm water and a little soap.',
            'Lavez le couvercle et le joint à l’eau tiède avec un peu de savon.',
          ],
          [
            'Dry both, then press the seal back in all the way around.',
            'Séchez-les, puis remettez le joint en appuyant sur tout le tour.',
          ],
        ],
      },
    ],
  },
  {
    category: 'cooker',
    faq_id: 'release',
    question: ['Which pressure release should I use?', 'Quelle évacuation de la pression choisir?'],
    answer: [
      'Quick for vegetables and eggs, so that they don’t overcook. Natural for meat, beans and soups, so that they don’t foam.',
      'Rapide pour les légumes et les œufs, pour éviter de trop les cuire. Naturelle pour la viande, les haricots et les soupes, pour éviter la mousse.',
    ],
  },
  {
    category: 'cooker',
    faq_id: 'liquid',
    question: ['How much liquid does the cooker need?', 'Quelle quantité de liquide faut-il?'],
    answer: [
      'At least one cup of water, stock or wine to build up pressure. Thick sauces don’t count: stir them in afterwards.',
      'Au moins une tasse d’eau, de bouillon ou de vin pour faire monter la pression. Les sauces épaisses ne comptent pas : ajoutez-les après.',
    ],
  },
  {
    category: 'cooker',
    faq_id: 'fill-line',
    question: ['How full can the pot be?', 'Jusqu’où peut-on remplir la cuve?'],
    answer: [
      'Up to two thirds, but only half for rice, beans and grains, which swell.',
      'Aux deux tiers, et seulement à moitié pour le riz, les haricots et les céréales, qui gonflent.',
    ],
  },
  {
    category: 'cooker',
    faq_id: 'weigh',
    question: ['Can the cooker weigh ingredients?', 'Le cuiseur peut-il peser les ingrédients?'],
    answer: [
      'Yes. Put the empty pot in, set the scale to zero in the app and add the food. Leave the lid off.',
      'Oui. Placez la cuve vide, mettez la balance à zéro dans l’application et ajoutez les aliments. Laissez le couvercle de côté.',
    ],
  },
  {
    category: 'cooker',
    faq_id: 'probe-under-pressure',
    question: [
      'Can I use a thermometer probe in the cooker?',
      'Peut-on mettre une sonde de thermomètre dans le cuiseur?',
    ],
    answer: [
      'Not under pressure. You can when the lid is off, for example to sear meat.',
      'Pas sous pression. Sans couvercle, par exemple pour saisir la viande, une sonde est la bienvenue.',
    ],
  },
];

/**
 * The first entry again carries the only `illustration` of its list. `follow-cook` has no
 * `answer`, so code that shows a question has to cope with instructions alone. It names `screens`,
 * and its three steps are short captions without a full stop, as in `share-appliance`; instruction
 * sets without screens use whole sentences instead. Some advice is repeated and has to stay in
 * agreement: `charge-probe` and `wash-probe` both say that a probe must be dry before it goes into
 * the hub. The texts use the typographic apostrophe, because a straight one would end the
 * single-quoted string.
 */
const thermometer: Question[] = [
  {
    category: 'thermometer',
    faq_id: 'charge-probe',
    question: ['How long does a probe take to charge?', 'Combien de temps faut-il pour charger une sonde?'],
    answer: [
      'Ten minutes in the hub is enough for a day of cooking.',
      'Dix minutes dans la base suffisent pour une journée de cuisson.',
    ],
    illustration: 'place-probe',
    instructions: [
      {
        steps: [
          ['Wipe the probe dry.', 'Essuyez bien la sonde.'],
          [
            'Press it into its slot in the hub until the light comes on.',
            'Enfoncez-la dans son logement de la base, jusqu’à ce que le voyant s’allume.',
          ],
        ],
      },
    ],
  },
  {
    category: 'thermometer',
    faq_id: 'probe-depth',
    question: ['How deep do I insert the probe?', 'Jusqu’où faut-il enfoncer la sonde?'],
    answer: [
      'Up to the line on the probe. The part above the line can take more heat than the part in the food.',
      'Jusqu’à la ligne sur la tige. La partie derrière cette ligne supporte plus de chaleur que celle qui est dans l’aliment.',
    ],
  },
  {
    category: 'thermometer',
    faq_id: 'probe-place',
    question: ['Where in the meat do I insert the probe?', 'À quel endroit de la viande placer la sonde?'],
    answer: [
      'In the middle of the thickest part, away from bone and fat. For poultry, that’s the breast.',
      'Au centre de la partie la plus épaisse, loin des os et du gras. Pour la volaille, c’est la poitrine.',
    ],
  },
  {
    category: 'thermometer',
    faq_id: 'wash-probe',
    question: ['Can a probe go in the dishwasher?', 'Une sonde va-t-elle au lave-vaisselle?'],
    answer: [
      'It’s better to wash it by hand. Dry it before you put it back in the hub.',
      'Mieux vaut la laver à la main et la sécher avant de la remettre dans la base.',
    ],
  },
  {
    category: 'thermometer',
    faq_id: 'many-probes',
    question: ['Can I cook with several probes at once?', 'Puis-je cuire avec plusieurs sondes à la fois?'],
    answer: [
      'Yes, each probe can have its own cook. Name the probes to keep track of whose steak is whose.',
      'Oui, chacune avec sa propre cuisson. Donnez un nom aux sondes et vous saurez à qui est chaque bifteck.',
    ],
  },
  {
    category: 'thermometer',
    faq_id: 'rest',
    question: [
      'Why does the temperature keep rising after I take the meat out?',
      'Pourquoi la température monte-t-elle après avoir sorti la viande?',
    ],
    answer: [
      'Heat from the outside keeps moving toward the middle. That’s why the app tells you to remove the meat from the heat before it’s done. Leave the probe in while the meat rests.',
      'La chaleur de l’extérieur continue d’aller vers le centre. C’est pourquoi l’application vous dit de la retirer du feu avant la fin. Laissez la sonde en place pendant le repos.',
    ],
  },
  {
    category: 'thermometer',
    faq_id: 'follow-cook',
    question: ['Where can I follow a cook?', 'Comment suivre une cuisson?'],
    instructions: [
      {
        screens: 'help-follow',
        steps: [
          ['Open Cook Control', 'Ouvrez Contrôle cuisson'],
          ['Tap the probe', 'Touchez la sonde'],
          ['Switch to the graph', 'Passez au graphique'],
        ],
      },
    ],
  },
];

/**
 * The answers depend on each other here. `preheat` says that pizza needs a hot oven, and the steps
 * of `rack` therefore have the rack put in before heating starts. `oven-probe` relies on a probe
 * from the thermometer, so a change to what probes can do concerns this list as well as
 * `thermometer`. `illustration: 'mini-oven'` is both a video id and a picture name. The French
 * texts are written freely and don't follow the English word for word: for air frying, one says
 * that no preheating is needed, the other that it starts cold. Compare the meaning when you change
 * either.
 */
const oven: Question[] = [
  {
    category: 'oven',
    faq_id: 'rack',
    question: [
      'Which rack position is best for pizza?',
      'Quelle position de grille convient le mieux à la pizza?',
    ],
    answer: [
      'The lowest one: the crust needs the heat from below.',
      'La plus basse : la croûte a besoin de la chaleur du dessous.',
    ],
    illustration: 'mini-oven',
    instructions: [
      {
        steps: [
          ['Put the rack in before the oven heats up.', 'Placez la grille avant que le four chauffe.'],
          [
            'Bake on the tray, without paper under the pizza.',
            'Cuisez sur la plaque, sans papier sous la pizza.',
          ],
        ],
      },
    ],
  },
  {
    category: 'oven',
    faq_id: 'preheat',
    question: ['Do I have to preheat the oven?', 'Faut-il préchauffer le four?'],
    answer: [
      'For baking and pizza, yes. The oven tells you when it’s ready. Air frying doesn’t need preheating.',
      'Pour la pâtisserie et la pizza, oui; le four vous dit quand il est prêt. La friture à l’air commence à froid.',
    ],
  },
  {
    category: 'oven',
    faq_id: 'oven-probe',
    question: ['Can the oven cook with a probe?', 'Le four peut-il cuire à l’aide d’une sonde?'],
    answer: [
      'Yes. Link a probe of your thermometer when you set up the cook, and the oven stops when the food is done.',
      'Oui. Associez une sonde de votre thermomètre en préparant la cuisson, et le four s’arrête quand c’est prêt.',
    ],
  },
  {
    category: 'oven',
    faq_id: 'toast',
    question: [
      'Why is my second batch of toast darker than the first?',
      'Pourquoi la deuxième rôtie est-elle plus foncée que la première?',
    ],
    answer: [
      'The oven is already warm. It shortens the toasting time automatically. If that isn’t enough, choose a lighter shade.',
      'Le four est alors chaud. Il grille de lui-même un peu moins longtemps; choisissez un degré plus pâle si cela ne suffit pas.',
    ],
  },
  {
    category: 'oven',
    faq_id: 'clean-oven',
    question: ['How do I clean the oven?', 'Comment nettoyer le four?'],
    answer: [
      'Let it cool and wipe it with a damp cloth. The crumb tray pulls out at the front.',
      'Laissez-le refroidir et essuyez-le avec un linge humide. Le ramasse-miettes se retire par l’avant.',
    ],
  },
];

/**
 * The spreads keep the order within each list, so the general questions take the positions 0 to 5,
 * the cooker 6 to 11, the thermometer 12 to 18 and the oven 19 to 23. Joining doesn't look for
 * duplicates: a `faq_id` has to be unique across all four lists, not just within its own, if an
 * entry is to be found by it. `readonly` stops importers from adding, removing or sorting entries
 * at compile time, but it covers only the array. The entries are the same objects as in the lists
 * above, so a change to one would be seen by every importer.
 */
export const questions: readonly Question[] = [...general, ...cooker, ...thermometer, ...oven];
