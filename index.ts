import './src/app/entry/main';
