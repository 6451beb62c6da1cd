global using System.Numerics;
global using Pavuro.Client.Cubes;
global using Pavuro.Client.Editor;
global using Pavuro.Client.Flow;
global using Pavuro.Client.Foundation;
global using Pavuro.Client.Session;
global using Pavuro.Engine;
global using Pavuro.Model;
