import { config } from '@/base/config';
import { processEndpoint } from './endpoint';
import { type HttpInstance, sendHttp } from './http';
import { authHeaderInterceptor, retryInterceptor, timeInterceptor } from './interceptors';

/** Sends all operations of the REST services. */
export const defaultHttpInstance = timeInterceptor(sendHttp);

const sendShortLinkRequest = retryInterceptor(authHeaderInterceptor(sendHttp));

/** Sends requests for short links. `url` is the path below the shortener's address. */
export const shortIOInstance: HttpInstance = (request) => {
  const appService = processEndpoint({ endpoint: config.PRISMA_ENDPOINT, service: 'app' });
  return sendShortLinkRequest({
    ...request,
    url: `${appService ? `${appService}/shortio` : ''}${request.url}`,
  });
};
