#pragma once

class ZQCCBNode;
struct MailAttachment;

namespace MailAttachItem {

// Creates a node that shows what is attached to a mail: its picture, its name, and how many there are. If the tables
// don't contain the attached thing, the node shows only the number. The contents are centred on the node's origin.
ZQCCBNode* create(const MailAttachment& attachment);

}
