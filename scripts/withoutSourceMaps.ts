import type { Plugin } from 'vite';
import type {} from 'vitest/config';

const INLINE_MAP = '//# sourceMappingURL=data:';

/**
 * Pages get modules without their source maps, which are longer than the code and serve only developer tools. The places
 * in a failed test's report come from the server's own copy.
 */
export const withoutSourceMaps: Plugin = {
  name: 'without-source-maps',
  configureServer({ config, middlewares }) {
    if (!config.test?.browser?.headless) return;
    middlewares.use((_request, response, next) => {
      const end = response.end.bind(response) as (...all: unknown[]) => typeof response;
      response.end = (content?: unknown, ...rest: unknown[]) => {
        if (typeof content !== 'string') return end(content, ...rest);
        const lastLine = content.lastIndexOf('\n') + 1;
        return end(content.startsWith(INLINE_MAP, lastLine) ? content.slice(0, lastLine) : content, ...rest);
      };
      next();
    });
  },
};
