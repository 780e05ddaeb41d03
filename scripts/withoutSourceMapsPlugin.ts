import type { Plugin } from 'vite';
import type {} from 'vitest/config';

const INLINE_MAP = '//# sourceMappingURL=data:';

/**
 * Removes source maps from the modules that pages load. Source maps are longer than the code, and only developer tools
 * use them. Reports of failed tests get their line numbers from the server's own copy.
 */
export const withoutSourceMapsPlugin: Plugin = {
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
