namespace Pavuro.Model;

/// <summary>A link from an object connector to the world object that it affects.</summary>
public sealed class ObjectLink
{
    public ObjectLink() { }

    public ObjectLink(int id, int objectConnectorWOID, int objectWOID, bool isSet)
    {
        Id = id;
        ObjectConnectorWOID = objectConnectorWOID;
        ObjectWOID = objectWOID;
        IsSet = isSet;
    }

    public int Id { get; set; } = -1;

    public int ObjectConnectorWOID { get; set; } = -1;

    /// <summary>The world object that the connector affects.</summary>
    public int ObjectWOID { get; set; } = -1;

    /// <summary>Whether the connector enables the linked object.</summary>
    public bool IsSet { get; set; } = true;
}

/// <summary>The keys of an object link in a parameter table.</summary>
public enum ObjectLinkDataParameter : byte
{
    Id = 0,
    ObjectLinkConnectorWOID = 1,
    ObjectWOID = 2,
}
