import type { Component } from 'vue'

// A page's file begins with a small letter, its own parts with a capital.
const files = {
  ...import.meta.glob<Component>(['../pages/**/[a-z]*.vue', '!../pages/gallery/**'], { import: 'default' }),
  ...(import.meta.env.MODE === 'demo' &&
    import.meta.glob<Component>('../pages/gallery/gallery.vue', { import: 'default' })),
}

export const loadPageFile = async (path: string) => files[`..${path}.vue`]?.()
