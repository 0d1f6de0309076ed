import type { Component } from 'vue'

// A page's file begins with a small letter, its own parts with a capital.
export const files = {
  ...import.meta.glob<Component>(['../pages/**/[a-z]*.vue', '!../pages/gallery/**', '!**/login.vue'], {
    import: 'default',
  }),
  ...(import.meta.env.MODE === 'demo' &&
    import.meta.glob<Component>('../pages/gallery/gallery.vue', { import: 'default' })),
}
