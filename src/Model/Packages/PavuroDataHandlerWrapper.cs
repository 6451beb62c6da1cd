namespace Pavuro.Model;

/// <summary>
/// Reads and writes world packages in the format of a version. The bytes don't contain the version, so both sides must know it. Currently,
/// only <see cref="Version"/> exists.
/// </summary>
public static class PavuroDataHandlerWrapper
{
    public const int Version = 11;

    /// <summary>Reads the next record. Returns null for other versions.</summary>
    public static Dictionary<byte, object?>? GetDataParameters(int version, BytePacker stream, PavuroDataType kind, bool readRuntimeData,
        Dictionary<byte, object?>? former = null) =>
        version == Version ? BytePackerFunctionsVersion11.GetDataParameters(stream, kind, readRuntimeData, former) : null;

    /// <summary>Writes a whole package. Returns null for other versions.</summary>
    public static BytePacker? GetBytePackerFromPavuroDataPackage(int version, PavuroDataPackage package, bool writeRuntimeData) =>
        version == Version ? BytePackerFunctionsVersion11.GetBytePackerFromPavuroDataPackage(package, writeRuntimeData) : null;
}
