// What nearly every file of the game needs: the engine's objects and services, and the managers that hold the game together.
// Tests and benchmarks compile this file too, and few of them need all of it.
#pragma warning disable IDE0005
global using Velmora.Core;
global using Velmora.Core.Util;
global using Velmora.Engine;
global using Velmora.Engine.Objects;
global using Velmora.Engine.Platform;
global using Velmora.Episodes;

// Changes the scene, and shows dialogs for code that owns no part of the interface.
global using GlobalSceneManager = Velmora.UI.Framework.Managers.GlobalSceneManager;

// What a unit of the interface is opened with, and what it answers with: values of any type by name.
global using UIParameters = System.Collections.Generic.Dictionary<string, object?>;
