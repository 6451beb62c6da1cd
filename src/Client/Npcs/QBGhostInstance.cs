using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>A ghost that haunts its place.</summary>
public sealed class QBGhostInstance(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, TemplatePool.Instance.QBGhostInstanceTemplate, worldObjects);
