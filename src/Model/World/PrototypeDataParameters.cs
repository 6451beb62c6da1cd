namespace Pavuro.Model;

/// <summary>The keys of a prototype in a parameter table.</summary>
public enum PrototypeDataParameters : byte
{
    Id = 0,
    Scale = 1,
    /// <summary>The bytes of its cube rows.</summary>
    Data = 2,
    AuthorProfileId = 3,
}
