namespace Pavuro.Model;

/// <summary>The keys of an object link in a parameter table.</summary>
public enum ObjectLinkDataParameter : byte
{
    Id = 0,
    ObjectLinkConnectorWOID = 1,
    ObjectWOID = 2,
}
