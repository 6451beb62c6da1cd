global using System.Numerics;
global using Pavuro.Engine;
global using Pavuro.Foundation;
global using Pavuro.Model;

// The constructor arguments of all world objects: the record, with the keys of WorldObjectDataParameters, and existing objects.
global using WorldObjectTable = System.Collections.Generic.IDictionary<byte, object?>;
global using WorldObjectMap = System.Collections.Generic.IReadOnlyDictionary<int, Pavuro.Client.World.QBWorldObjectClient>;
global using PrototypeMap = System.Collections.Generic.IReadOnlyDictionary<int, Pavuro.Cubes.RuntimePrototypeCubeModel>;
