global using System.Numerics;
global using Pavuro.Engine;
global using Pavuro.Client.Cubes;
global using Pavuro.Model;
