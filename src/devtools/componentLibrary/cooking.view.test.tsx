/*
 * Renders cooking samples, chosen by their index in the list, inside a Redux store provider and
 * hands the pages to the gallery test.
 */
import { Provider } from 'react-redux';
import { cooking } from '@/devtools/componentLibrary/cooking';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';

const { store } = startTestStore();
/**
 * Position 1 of an entry is its element. An index beyond the list yields undefined, which React
 * renders as nothing.
 */
const show = (...indexes: number[]) => (
  <Provider store={store}>
    <GalleryPage>{indexes.map((index) => cooking[index]?.[1])}</GalleryPage>
  </Provider>
);
testGallery({ name: 'liveGraph', views: { page: show(0, 1) }, minTexts: 20 });
testGallery({ name: 'pastGraph', views: { page: show(2, 3, 4) }, minTexts: 10 });
