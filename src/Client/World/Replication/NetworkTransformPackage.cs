namespace Pavuro.Client.World;

/// <summary>Where an object was, as its owner's client told.</summary>
/// <param name="Timestamp">Server time in ms at which it was sent.</param>
public readonly record struct NetworkTransformPackage(Vector3 Position, Quaternion Rotation, int Timestamp, TransformPackageType PackageType);
