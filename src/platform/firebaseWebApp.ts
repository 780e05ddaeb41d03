import { config } from '@/base/config';

/**
 * Returns the page's registration with the provider of app analytics and remote configuration. User accounts use a
 * separate registration.
 */
export async function getFirebaseWebApp() {
  const { initializeApp } = await import('firebase/app');
  const { IDENTITY_API_KEY, WEB_APP } = config;
  return initializeApp({ apiKey: IDENTITY_API_KEY, ...WEB_APP }, 'services');
}
