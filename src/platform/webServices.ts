import { config } from '@/base/config';

/** The page's registration with the provider of app analytics and remote configuration. Accounts have one of their own. */
export async function getWebServices() {
  const { initializeApp } = await import('firebase/app');
  const { IDENTITY_API_KEY, WEB_APP } = config;
  return initializeApp({ apiKey: IDENTITY_API_KEY, ...WEB_APP }, 'services');
}
