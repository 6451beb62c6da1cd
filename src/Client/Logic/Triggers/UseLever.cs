using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal when a player pulls it.</summary>
public sealed class UseLever(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.UseLeverTemplate, worldObjects);
