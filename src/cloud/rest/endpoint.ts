interface ServiceEndpoint {
  /** Address in which "{service}" stands for the service's key. */
  endpoint?: string;
  service?: string;
}

/** Returns the base address of a service. Undefined if a part is missing. */
export function processEndpoint({ endpoint, service }: ServiceEndpoint): string | undefined {
  return endpoint && service ? endpoint.replaceAll('{service}', service) : undefined;
}
