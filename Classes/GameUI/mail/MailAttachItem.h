#pragma once

class ZQCCBNode;
struct MailAttachment;

namespace MailAttachItem {

// Picture, name and count around the origin. Of a thing that the tables lack there's only the count.
ZQCCBNode* create(const MailAttachment& attachment);

}
