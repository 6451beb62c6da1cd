using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Writing in the world.</summary>
public sealed class QBTextMsg(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBTextMsgTemplate, worldObjects);
