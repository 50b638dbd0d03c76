{"name": "Unlit/Transparent", "properties": ["_MainTex"], "renderQueue": 3000}
