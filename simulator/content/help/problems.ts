import type { Problem } from './entries.ts';

const general: Problem[] = [
  {
    troubleshooting_id: 'wifi',
    title: ['The appliance does not reach the Wi-Fi', 'L’appareil ne se connecte pas au Wi-Fi'],
    solutions: [
      {
        issue: ['The signal is weak', 'Le signal est faible'],
        solution: ['Move the appliance closer to the router.', 'Rapprochez l’appareil du routeur.'],
      },
      {
        issue: ['The network only has 5 GHz', 'Le réseau n’offre que la bande de 5 GHz'],
        solution: [
          'Switch 2.4 GHz on in the router. Appliances need it.',
          'Activez la bande de 2,4 GHz du routeur. Les appareils en ont besoin.',
        ],
      },
      {
        solution: [
          'Restart the router, wait for two minutes and connect once more.',
          'Redémarrez le routeur, attendez deux minutes et reconnectez l’appareil.',
        ],
      },
    ],
  },
  {
    troubleshooting_id: 'no-alerts',
    title: ['My phone stays silent when the food is done', 'Mon téléphone reste muet quand c’est prêt'],
    solutions: [
      {
        issue: ['Notifications are off', 'Les notifications sont désactivées'],
        solution: [
          'Allow them in the phone’s settings, under the Torvel app. Then the alerts of appliances and probes come through.',
          'Autorisez-les dans les réglages du téléphone, sous l’application Torvel. Les alertes des appareils et des sondes arriveront alors.',
        ],
      },
      {
        issue: ['The phone saves power', 'Le téléphone économise la batterie'],
        solution: [
          'Take the app out of the battery optimisation.',
          'Retirez l’application de l’optimisation de la batterie.',
        ],
      },
    ],
  },
  {
    troubleshooting_id: 'not-found',
    title: ['The app does not find my new appliance', 'L’application ne trouve pas mon nouvel appareil'],
    solutions: [
      {
        issue: ['Bluetooth is off or not allowed', 'Le Bluetooth est désactivé ou non autorisé'],
        solution: [
          'Switch it on, and allow it for the Torvel app in the phone’s settings.',
          'Activez-le et autorisez-le pour l’application Torvel dans les réglages du téléphone.',
        ],
      },
      {
        issue: ['Another phone is connected to it', 'Un autre téléphone y est connecté'],
        solution: [
          'Close the app on that phone, or have the appliance shared with you.',
          'Fermez l’application sur ce téléphone ou demandez qu’on partage l’appareil avec vous.',
        ],
      },
    ],
  },
];

const cooker: Problem[] = [
  {
    category: 'cooker',
    troubleshooting_id: 'no-pressure',
    title: ['No pressure builds up', 'La pression ne monte pas'],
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
    title: ['The lid does not open', 'Le couvercle ne s’ouvre pas'],
    solutions: [
      {
        solution: [
          'There is still pressure inside. Release the steam and wait for the pin to fall. Never open it by force.',
          'Il reste de la pression à l’intérieur. Évacuez la vapeur et attendez que la tige retombe. N’ouvrez jamais de force.',
        ],
      },
    ],
  },
  {
    category: 'cooker',
    troubleshooting_id: 'burnt',
    title: ['The food burns at the bottom', 'Les aliments collent au fond'],
    solutions: [
      {
        issue: ['Something stuck there when you seared', 'Des restes ont attaché en saisissant'],
        solution: [
          'Loosen them with a little liquid and a wooden spoon before you close the lid.',
          'Décollez-les avec un peu de liquide et une cuillère de bois avant de fermer le couvercle.',
        ],
      },
      {
        issue: ['The sauce is thick', 'La sauce est épaisse'],
        solution: [
          'Lay it on top without stirring, and thicken it at the end.',
          'Versez-la sur le dessus sans remuer et épaississez-la à la fin.',
        ],
      },
    ],
  },
];

const thermometer: Problem[] = [
  {
    category: 'thermometer',
    troubleshooting_id: 'no-probe',
    title: ['A probe does not show up', 'Une sonde n’apparaît pas'],
    solutions: [
      {
        issue: ['The probe is empty', 'La sonde est déchargée'],
        solution: ['Charge it in the hub for ten minutes.', 'Chargez-la dix minutes dans la base.'],
      },
      {
        issue: ['The hub is too far away', 'La base est trop loin'],
        solution: [
          'Put it next to the oven or grill: metal holds signals back.',
          'Placez-la près du four ou du barbecue : le métal bloque les signaux.',
        ],
      },
    ],
  },
  {
    category: 'thermometer',
    troubleshooting_id: 'signal-lost',
    title: ['The signal of a probe breaks off', 'Le signal d’une sonde se coupe'],
    solutions: [
      {
        issue: ['It lies behind metal', 'Elle se trouve derrière du métal'],
        solution: [
          'Turn its end towards the hub, and keep it clear of foil and pans.',
          'Tournez son extrémité vers la base et éloignez-la du papier d’aluminium et des plats.',
        ],
      },
      {
        issue: ['It is in too deep', 'Elle est trop enfoncée'],
        solution: [
          'The end behind the line sends the signal and has to stay outside.',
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
          'Pull it back a little, or put it in from the side.',
          'Reculez-la un peu ou piquez par le côté.',
        ],
      },
      {
        solution: [
          'Try the probe in boiling water: it should read about 212 °F, less high up in the mountains.',
          'Essayez la sonde dans l’eau bouillante : elle devrait indiquer environ 100 °C, moins en altitude.',
        ],
      },
    ],
  },
  {
    category: 'thermometer',
    troubleshooting_id: 'hub-off',
    title: ['The hub switches itself off', 'La base s’éteint d’elle-même'],
    solutions: [
      {
        solution: [
          'It sleeps when no probe is out, to save its battery. Take a probe out and it wakes up.',
          'Elle se met en veille quand aucune sonde n’est sortie, pour ménager sa batterie. Sortez une sonde et elle se réveille.',
        ],
      },
    ],
  },
];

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
        issue: ['It is new', 'Il est neuf'],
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
    title: ['A cook does not start from the app', 'Une cuisson ne démarre pas depuis l’application'],
    solutions: [
      {
        issue: ['The door is open', 'La porte est ouverte'],
        solution: ['Close it and start again.', 'Fermez-la et recommencez.'],
      },
      {
        issue: ['The oven waits for somebody to look', 'Le four attend que quelqu’un vérifie'],
        solution: [
          'Make sure that it holds nothing but food, and confirm on its display.',
          'Assurez-vous qu’il ne contient que des aliments et confirmez sur son écran.',
        ],
      },
    ],
  },
  {
    category: 'oven',
    troubleshooting_id: 'uneven',
    title: ['One side gets darker than the other', 'Un côté brunit plus que l’autre'],
    solutions: [
      {
        solution: [
          'Turn the tray halfway through, and leave room around the food. With a probe, put it into the larger piece.',
          'Tournez la plaque à mi-cuisson et laissez de l’espace autour des aliments. Si vous utilisez une sonde, piquez le plus gros morceau.',
        ],
      },
    ],
  },
];

export const problems: readonly Problem[] = [...general, ...cooker, ...thermometer, ...oven];
