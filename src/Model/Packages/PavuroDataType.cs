namespace Pavuro.Model;

/// <summary>The kinds of records in a world package, in their order.</summary>
public enum PavuroDataType : byte
{
    Prototypes = 0,
    WorldObjects = 1,
    Links = 2,
    ObjectLinks = 3,
}
