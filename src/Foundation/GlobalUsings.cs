global using System.Numerics;
global using Pavuro.Engine;
global using Pavuro.Model;
