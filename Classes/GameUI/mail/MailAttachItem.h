#pragma once

class ZQCCBNode;
struct MailAttachment;

namespace MailAttachItem {

// Creates a node with the thing's picture, name and count, centred on its origin. If the tables don't have the thing,
// only the count is shown.
ZQCCBNode* create(const MailAttachment& attachment);

}
