// What the pages take that are opened already but have no file yet. A page takes its entry along into its own file.
declare module './contracts' {
  interface Pages {
    '/pages/workOrder/workOrder': { query: { from?: 'machine'; machineCode?: string } }

    '/pages/message/message': { query: { type?: string } }

    '/pages/message/detail/detail': { query: { notifyRecordUserId: string; notifyPushType: string } }
  }
}

// Makes this file a module, which alone may add to another.
export {}
