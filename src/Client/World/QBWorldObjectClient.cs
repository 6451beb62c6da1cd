namespace Pavuro.Client.World;

/// <summary>An object of the world as the client shows it. So far only its record; what is seen of it is being built here.</summary>
public class QBWorldObjectClient(QBWorldObject record) : QBWorldObject(record);
