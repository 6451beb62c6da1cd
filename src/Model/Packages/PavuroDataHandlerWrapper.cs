namespace Pavuro.Model;

/// <summary>
/// Reads and writes world packages in the format of a version. The version stands nowhere in the bytes: both sides have
/// to know it, and there is one, <see cref="Version"/>.
/// </summary>
public static class PavuroDataHandlerWrapper
{
    public const int Version = 11;

    /// <summary>Reads the next record; none for another version.</summary>
    public static Dictionary<byte, object?>? GetDataParameters(int version, BytePacker stream, PavuroDataType kind, bool readRuntimeData,
        Dictionary<byte, object?>? former = null) =>
        version == Version ? BytePackerFunctionsVersion11.GetDataParameters(stream, kind, readRuntimeData, former) : null;

    /// <summary>Writes a whole package; none for another version.</summary>
    public static BytePacker? GetBytePackerFromPavuroDataPackage(int version, PavuroDataPackage package, bool writeRuntimeData) =>
        version == Version ? BytePackerFunctionsVersion11.GetBytePackerFromPavuroDataPackage(package, writeRuntimeData) : null;
}
