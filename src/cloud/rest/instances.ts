import { config } from '@/base/config';
import { processEndpoint } from './endpoint';
import { type HttpSender, sendHttp } from './http';
import { authHeaderInterceptor, clockOffsetInterceptor, retryInterceptor } from './interceptors';

/** Sends all operations of the REST services. */
export const defaultHttpInstance = clockOffsetInterceptor(sendHttp);

const sendShortLinkRequest = retryInterceptor(authHeaderInterceptor(sendHttp));

/** Sends requests for short links. `url` is the path below the shortener's address. */
export const shortIOInstance: HttpSender = (request) => {
  const appService = processEndpoint({ endpoint: config.PRISMA_ENDPOINT, service: 'app' });
  return sendShortLinkRequest({
    ...request,
    url: `${appService ? `${appService}/shortio` : ''}${request.url}`,
  });
};
