namespace Pavuro.Network;

/// <summary>The type of a value in a message, written before it.</summary>
enum ValueTag : byte
{
    False = 0,
    True = 1,
    Byte = 2,
    Int16 = 3,
    Int32 = 4,
    Int64 = 5,
    Single = 6,
    Double = 7,
    String = 8,
    Bytes = 9,
    Int32Array = 10,
    Int64Array = 11,
    SingleArray = 12,
    BoolArray = 13,
    StringArray = 14,

    /// <summary>A table with byte keys.</summary>
    ByteTable = 15,

    /// <summary>An ordered dictionary with 32-bit integer keys.</summary>
    IntTable = 16,

    /// <summary>A data dictionary with string keys.</summary>
    DataDictionary = 17,
}
