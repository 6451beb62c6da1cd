global using System.Numerics;
global using Pavuro.Engine;
global using Pavuro.Foundation;
global using Pavuro.Model;
