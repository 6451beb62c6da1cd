global using System.Numerics;
global using Pavuro.Client.Avatar;
global using Pavuro.Client.Cosmetics;
global using Pavuro.Client.Cubes;
global using Pavuro.Client.Editor;
global using Pavuro.Client.Flow;
global using Pavuro.Client.Foundation;
global using Pavuro.Client.GameModes;
global using Pavuro.Client.Inventory;
global using Pavuro.Client.Items;
global using Pavuro.Client.Logic;
global using Pavuro.Client.Npcs;
global using Pavuro.Client.Onboarding;
global using Pavuro.Client.Physics;
global using Pavuro.Client.Progression;
global using Pavuro.Client.Session;
global using Pavuro.Client.Social;
global using Pavuro.Client.SpawnRoles;
global using Pavuro.Client.Themes;
global using Pavuro.Client.UI;
global using Pavuro.Client.Vehicles;
global using Pavuro.Client.World;
global using Pavuro.Engine;
global using Pavuro.Model;

// What every world object is built from: its record, with the keys of WorldObjectDataParameters, and what already stands around it.
global using WorldObjectTable = System.Collections.Generic.IDictionary<byte, object?>;
global using WorldObjectMap = System.Collections.Generic.IReadOnlyDictionary<int, Pavuro.Client.World.QBWorldObjectClient>;
global using PrototypeMap = System.Collections.Generic.IReadOnlyDictionary<int, Pavuro.Client.Cubes.RuntimePrototypeCubeModel>;
