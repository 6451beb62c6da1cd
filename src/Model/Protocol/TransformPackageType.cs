namespace Pavuro.Model;

/// <summary>How a received transform is to be reached.</summary>
public enum TransformPackageType : byte
{
    Teleport = 0,
    Interpolate = 1,
    Stop = 2,
}
