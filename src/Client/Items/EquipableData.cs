namespace Pavuro.Client.Items;

/// <param name="Template">What lies in the world to be picked up.</param>
public sealed record EquipableData(QBPickupItemBaseObject Template, AvatarEquipableType Type, QBWorldObjectDocumentationType Documentation);
