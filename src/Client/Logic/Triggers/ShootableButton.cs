using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal when it is hit.</summary>
public sealed class ShootableButton(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.ShootableButtonTemplate, worldObjects);
