namespace Pavuro.Client.World;

/// <summary>A world object that contains others. So far only its record.</summary>
public class QBGroup(QBWorldObject record) : QBWorldObjectClient(record);
