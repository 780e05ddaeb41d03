interface ServiceEndpoint {
  /** An address in which "{service}" stands for the service's key. */
  endpoint?: string;
  service?: string;
}

/** The base address of a service; nothing when either part is missing. */
export function processEndpoint({ endpoint, service }: ServiceEndpoint): string | undefined {
  return endpoint && service ? endpoint.replaceAll('{service}', service) : undefined;
}
