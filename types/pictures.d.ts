declare module '*.png' {
  const picture: number;
  export default picture;
}

declare module '*.svg' {
  const picture: number;
  export default picture;
}
